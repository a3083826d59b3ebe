// What all cars share of grip and of shaking with the engine.
#pragma once

namespace RCCExtensions {

struct RCC_PhysicsSettings {
    float simulationGrip = 1;
    float driftGrip = 0.5f;           // while the Drift style is chosen
    float maxShakingAngle = 0.5f;     // degrees
    float rpmShakingThreshold = 0;    // part of the revs from which a car shakes...
    float speedShakingThreshold = 15; // ...and km/h up to which

    static const RCC_PhysicsSettings& Instance();
};

}
