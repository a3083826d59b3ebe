// A car that stands with its engine revving shakes; and what the player adds to his tyres' grip.
#pragma once

#include "engine/core/Component.h"

namespace RCCExtensions {

class RCC_CarPhysics final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> carBodyTransform; // the car's model unless told otherwise
    float simulationGripOffset = 0;
    float driftGripOffset = 0; // while the Drift style is chosen

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    float lastAngleSign = 1;
    bool isShaking = false;
};

}
