#include "minigames/drag/Kelt_LaunchGripController.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/WheelCollider.h"
#include "minigames/drag/Kelt_Vehicle.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarWheel.h"

#include <algorithm>

KIND(Kelt_LaunchGripController, Component)
{
    FIELD(burnoutGrip);
    FIELD(targetSpeed);
    FIELD(gripLevel);
    FIELD(maxLevelGripEfficiency);
}

using Space::Clamp01;

float Kelt_LaunchGripController::Target(float speedFactor) const
{
    constexpr float OfLaunch[]{0.65f, 0.7f, 0.85f};
    const Kelt_Vehicle* driver = Get<Kelt_Vehicle>();
    const float launch = OfLaunch[size_t(driver ? driver->launchQuality : LaunchQuality::Perfect)];
    const float bonus = burnoutGrip == 1 ? 0 : Clamp01((launch - burnoutGrip) / (1 - burnoutGrip));
    const float level = 1 + (maxLevelGripEfficiency - 1) * Clamp01(float(gripLevel - 1) * 0.25f);
    return level * (1 + (bonus - 1) * (1 - speedFactor));
}

void Kelt_LaunchGripController::OnPhysicsStep()
{
    constexpr float Following = 3, HalfThrottle = 0.5f, MostAbove = 1.05f;
    CarController* car = Get<CarController>();
    if (!car)
        return;
    const float speed = std::abs(car->Speed());
    const float part = targetSpeed == 0 ? 0 : Clamp01(speed / targetSpeed);
    const float speedFactor = speed >= targetSpeed ? 1 : Clamp01(part * (-0.5f + 1.5f * part));
    const float target = Target(speedFactor);
    wheelGrip.resize(car->Wheels().size(), 1);
    bool isSkidding = false;
    for (size_t i = 0; i < wheelGrip.size(); ++i) {
        WheelCollider& wheel = car->Wheels()[i]->Collider();
        float& grip = wheelGrip[i];
        grip = grip == 1 ? target : grip + (target - grip) * Clamp01(Following * Clock::PhysicsStep);
        wheel.forwardStiffness *= grip;
        isSkidding = isSkidding || wheel.IsSkidding();
    }

    const bool wasBurning = burnouting;
    burnouting = isSkidding && car->Throttle() >= HalfThrottle && speed < targetSpeed;
    if (burnouting && burnoutRPM == 0)
        burnoutRPM = car->EngineRPM();
    car->engine.isGasCut = burnouting && car->EngineRPM() > burnoutRPM * MostAbove;
    if (burnouting != wasBurning)
        (burnouting ? onBurnoutStarted : onBurnoutEnded).Raise();
    if (burnouting)
        onBurnoutWithIntensity.Raise(speedFactor);
}
