#include "packages/vehicle/RCC_CarPhysics.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DrivingStyle.h"
#include "packages/vehicle/RCC_PhysicsSettings.h"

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

// How far a value has come from one end to the other, 0 to 1.
static float Part(float from, float to, float value)
{
    return from == to ? 0 : std::clamp((value - from) / (to - from), 0.0f, 1.0f);
}

void RCC_CarPhysics::OnFrame()
{
    CarController* car = Get<CarController>();
    if (!car)
        return;
    car->gripOffset =
        DrivingStyle::SelectedIndex() == DrivingStyle::Drift ? driftGripOffset : simulationGripOffset;

    const RCC_PhysicsSettings& settings = RCC_PhysicsSettings::Instance();
    const float most = car->maxEngineRPM;
    const float from =
        glm::mix(car->minEngineRPM, most, std::clamp(settings.rpmShakingThreshold, 0.0f, 1.0f));
    const float standing = Part(settings.speedShakingThreshold, 0, car->Speed());
    const float strength = car->IsEnabled() ? standing * Part(from, most, car->EngineRPM()) : 0;
    if (!carBodyTransform || (strength <= 0 && !isShaking))
        return;
    isShaking = strength > 0;
    const float angle = Random::Shared().Between(0.0f, settings.maxShakingAngle) * lastAngleSign * strength;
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
