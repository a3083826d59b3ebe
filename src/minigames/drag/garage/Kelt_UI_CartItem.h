// A row of the drag garage's cart, with the button that takes it out.
#pragma once

#include "engine/core/Component.h"
#include "minigames/drag/garage/Kelt_CartItem.h"

class Button;
class Label;

class Kelt_UI_CartItem final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> itemNameText, priceText;
    Ref<Button> remove;

    void SetItem(const Kelt_CartItem& item);
};
