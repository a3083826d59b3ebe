// The button that takes a row's item out of the drag garage's cart.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/garage/Kelt_CartItem.h"

class Kelt_UI_RemoveItem final : public Component {
    MEMBERS_BY_NAME

public:
    Kelt_CartItem item;

protected:
    void OnCreated() override;
};
