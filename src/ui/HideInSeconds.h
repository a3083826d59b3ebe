// Hides its object after a while of game time, in which its first clip plays.
#pragma once

#include "engine/core/Component.h"

class HideInSeconds final : public Component {
    MEMBERS_BY_NAME

public:
    float secondsToHide = 2;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Hide();
};
