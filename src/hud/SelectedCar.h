// Tells on a panel which of his cars the player has chosen.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

class SelectedCar final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> name;
    Ref<Picture> picture;

protected:
    void OnEnabled() override;
};
