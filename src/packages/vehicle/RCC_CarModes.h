// How a car shifts and sounds: calmly, or as on a track. The driver chooses.
#pragma once

#include "engine/core/Component.h"

#include <array>
#include <string>

class CarController;

namespace RCCExtensions {

class RCC_CarModes final : public Component {
    MEMBERS_BY_NAME

public:
    struct Mode {
        std::string name = "Normal";
        float shiftUpRPMFactor = 0.5f; // of the greatest revs
        float shiftDownRPMFactor = 0.3f;
        float shiftDelay = 1.5f; // seconds
        float clutchInertia = 0.9f;
        float aggressiveness = 0; // of the engine's sound
        bool useFlames = false;
        float downshiftRevs = -100; // past those of the lower gear...
        float downshiftBlip = 0.1f; // ...for so many seconds
        float startBlip = 0.4f;

        void Apply(CarController& car) const;
    };

    int32_t currentMode = -1; // 0 Normal, 1 Sport
    float minSteerAngle = 0;  // degrees, at the highest speed...
    float maxSteerAngle = 0;  // ...and standing

    void NextMode();
    const Mode& CurrentMode() const;

protected:
    void OnStarted() override;
};

}
