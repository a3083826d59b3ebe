// Before a drag race the camera sweeps from high on one side of the cars to low on the other.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Kelt_IntroCamera final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 originalOffset{6, 1, 10}; // from the player's car, where it ends
    bool introFinished = false;

protected:
    void OnFrame() override;

private:
    float elapsed = 0; // seconds
};
