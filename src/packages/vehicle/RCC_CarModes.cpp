#include "packages/vehicle/RCC_CarModes.h"

#include "engine/core/Members.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarSound.h"

#include <algorithm>

KIND(RCCExtensions::RCC_CarModes, Component)
{
    OPERATION(NextMode);
}

namespace RCCExtensions {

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

const RCC_CarModes::Mode& RCC_CarModes::CurrentMode() const
{
    static const Mode normal;
    static const Mode sport{.name = "Sport",
                            .shiftUpRPMFactor = 1,
                            .shiftDownRPMFactor = 0.6f,
                            .shiftDelay = 0.35f,
                            .clutchInertia = 0.4f,
                            .aggressiveness = 1,
                            .useFlames = true,
                            .downshiftRevs = 2500,
                            .downshiftBlip = 0.15f,
                            .startBlip = 0.7f};
    return currentMode == 1 ? sport : normal;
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
    for (CarSound* sound : car.Object().GetAllBelow<CarSound>(true))
        sound->aggressiveness = aggressiveness;
}

}
