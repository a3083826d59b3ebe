#include "packages/vehicle/RCC_CarModes.h"

#include "engine/audio/AudioMixerGroup.h"
#include "engine/core/Members.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarSound.h"
#include "packages/vehicle/RCC_ModesSettings.h"

#include <algorithm>

RECORD(RCCExtensions::RCC_CarModes::Mode)
{
    FIELD(name);
    FIELD(shiftUpRPMFactor);
    FIELD(shiftDownRPMFactor);
    FIELD(shiftDelay);
    FIELD(clutchInertia);
    FIELD(finalGear);
    FIELD(minSteerSensitivity);
    FIELD(maxSteerSensitivity);
    FIELD(brakeAssist);
    FIELD(aggressiveness);
    FIELD(audioMixer);
    FIELD(useFlames);
    FIELD(downshiftRevs);
    FIELD(downshiftBlip);
    FIELD(startBlip);
}

KIND(RCCExtensions::RCC_CarModes, Component)
{
    FIELD(overrideNormalMode);
    FIELD(normalMode);
    FIELD(overrideSportMode);
    FIELD(sportMode);
    OPERATION(NextMode);
}

namespace RCCExtensions {

RCC_CarModes::Mode RCC_CarModes::Mode::Sport()
{
    return {.name = "Sport",
            .shiftUpRPMFactor = 1,
            .shiftDownRPMFactor = 0.6f,
            .shiftDelay = 0.35f,
            .clutchInertia = 0.4f,
            .finalGear = 10,
            .minSteerSensitivity = 0.1f,
            .maxSteerSensitivity = 0.2f,
            .brakeAssist = 0.4f,
            .aggressiveness = 1,
            .useFlames = true,
            .downshiftRevs = 2500,
            .downshiftBlip = 0.15f,
            .startBlip = 0.7f};
}

void RCC_CarModes::OnCreated()
{
    const RCC_ModesSettings& shared = RCC_ModesSettings::Instance();
    if (!overrideNormalMode)
        normalMode = shared.normalMode;
    if (!overrideSportMode)
        sportMode = shared.sportMode;
}

void RCC_CarModes::OnStarted()
{
    const std::vector<CurveKey>& angles = Get<CarController>()->SteerAngleOverSpeed().keys;
    if (!angles.empty()) {
        minSteerAngle = angles.back().value;
        maxSteerAngle = angles.front().value;
    }
    NextMode();
}

void RCC_CarModes::NextMode()
{
    currentMode = currentMode >= 1 ? 0 : currentMode + 1;
    CurrentMode().Apply(*Ref<CarController>(Get<CarController>()));
}

void RCC_CarModes::Mode::Apply(CarController& car) const
{
    const float most = car.maxEngineRPM;
    car.shiftUpRevs = std::min(most * shiftUpRPMFactor, most - 100);
    car.shiftDownRevs =
        std::min(std::max(most * shiftDownRPMFactor, car.minEngineRPM + 100), car.shiftUpRevs - 500);
    car.gearbox.shiftDelay = shiftDelay;
    car.engine.clutchInertia = clutchInertia;
    car.ResetGears();
    car.hasExhaustFlames = useFlames;
    car.downshiftRevs = downshiftRevs;
    car.downshiftBlip = downshiftBlip;
    car.startBlip = startBlip;
    for (CarSound* sound : car.Object().GetAllBelow<CarSound>(true)) {
        sound->aggressiveness = aggressiveness;
        sound->engineMixer = audioMixer;
    }
}

}
