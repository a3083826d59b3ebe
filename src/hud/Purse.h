// What the player has in coins and gems, on panels that cover the HUD, with the ways to more.
#pragma once

#include "engine/core/Component.h"

class Label;

class Purse final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> coins, gems;

protected:
    void OnEnabled() override;
    void OnFrame() override;
};
