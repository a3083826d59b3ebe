#include "packages/vehicle/RCC_CarPhysics.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DrivingStyle.h"

#include <algorithm>

KIND(RCCExtensions::RCC_CarPhysics, Component)
{
    FIELD(carBodyTransform);
    FIELD(simulationGripOffset);
    FIELD(driftGripOffset);
}

namespace RCCExtensions {

void RCC_CarPhysics::OnStarted()
{
    if (!carBodyTransform)
        carBodyTransform = Object().FindChild("Model").Get();
}

void RCC_CarPhysics::OnFrame()
{
    CarController* car = Get<CarController>();
    if (!car)
        return;
    car->gripOffset =
        DrivingStyle::SelectedIndex() == DrivingStyle::Drift ? driftGripOffset : simulationGripOffset;

    constexpr float MaxShakingAngle = 0.5f, StillFrom = 15; // degrees, km/h
    const float standing = std::clamp(1 - car->Speed() / StillFrom, 0.0f, 1.0f);
    const float revving = std::clamp(
        (car->EngineRPM() - car->minEngineRPM) / (car->maxEngineRPM - car->minEngineRPM), 0.0f, 1.0f);
    const float strength = car->IsEnabled() ? standing * revving : 0;
    if (!carBodyTransform || (strength <= 0 && !isShaking))
        return;
    isShaking = strength > 0;
    const float angle = Random::Shared().Between(0.0f, MaxShakingAngle) * lastAngleSign * strength;
    carBodyTransform->SetLocalRotation(Space::FromEuler({0, 0, angle}));
    lastAngleSign = -lastAngleSign;
}

void RCC_CarPhysics::OnDisabled()
{
    if (isShaking && carBodyTransform)
        carBodyTransform->SetLocalRotation(Quat(1, 0, 0, 0));
    isShaking = false;
}

}
