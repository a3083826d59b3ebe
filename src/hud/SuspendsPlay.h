// On a panel that stops the player for as long as it is shown, however it is closed.
#pragma once

#include "engine/core/Component.h"
#include "hud/HudBehind.h"

class SuspendsPlay final : public Component {
    MEMBERS_BY_NAME

public:
    HudBehind leaves = HudBehind::Nothing;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
