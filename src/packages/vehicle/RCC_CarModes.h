// How a car shifts and sounds: calmly, or as on a track. The driver chooses.
#pragma once

#include "engine/core/Component.h"

#include <memory>
#include <string>

class CarController;
struct AudioMixerGroup;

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
        int32_t finalGear = 4;
        float minSteerSensitivity = 0.2f; // bounds of the slider for it
        float maxSteerSensitivity = 0.3f;
        float brakeAssist = 0.25f;
        float aggressiveness = 0;                    // of the engine's sound
        std::shared_ptr<AudioMixerGroup> audioMixer; // for the engine; none: as it is
        bool useFlames = false;
        float downshiftRevs = -100; // past those of the lower gear...
        float downshiftBlip = 0.1f; // ...for so many seconds
        float startBlip = 0.4f;

        static Mode Sport();
        void Apply(CarController& car) const;
    };

    // The car's own; all others are those of RCC_ModesSettings.
    bool overrideNormalMode = false;
    Mode normalMode;
    bool overrideSportMode = false;
    Mode sportMode = Mode::Sport();

    int32_t currentMode = -1; // 0 Normal, 1 Sport
    float minSteerAngle = 0;  // degrees, at the highest speed...
    float maxSteerAngle = 0;  // ...and standing

    void NextMode();
    const Mode& CurrentMode() const { return currentMode == 1 ? sportMode : normalMode; }

protected:
    void OnCreated() override;
    void OnStarted() override;
};

}
