// Lets the tyres of a race car spin at the start, less after a better one, and holds the revs while they do.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

#include <vector>

class Kelt_LaunchGripController final : public Component {
    MEMBERS_BY_NAME

public:
    bool burnouting = false;
    float burnoutGrip = 0.25f;
    float targetSpeed = 40; // km/h at which all the grip is back
    float burnoutRPM = 0;   // where the first one began
    int32_t gripLevel = 1;
    float maxLevelGripEfficiency = 1.5f;
    Event<> onBurnoutStarted, onBurnoutEnded;
    Event<float> onBurnoutWithIntensity;

protected:
    void OnPhysicsStep() override;

private:
    float Target(float speedFactor) const;

    std::vector<float> wheelGrip;
};
