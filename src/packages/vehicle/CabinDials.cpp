/*
 * Turns a car's steering wheel and two needles each frame, from the state of the CarController
 * above it. OnStarted keeps the wheel's rotation as modelled, and Turn sets each part anew from
 * its rest, so no error builds up.
 */
#include "packages/vehicle/CabinDials.h"

#include "engine/core/Members.h"
#include "engine/physics/WheelCollider.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarWheel.h"

#include <algorithm>
#include <cmath>

KIND(CabinDials, Component)
{
    FIELD(wheel);
    FIELD(speed);
    FIELD(revs);
    FIELD(mostSpeed);
    FIELD(mostRevs);
}

void CabinDials::OnStarted()
{
    car = Object().GetAbove<CarController>();
    if (wheel)
        wheelAtRest = wheel->LocalRotation();
}

// About the way ahead, clockwise for the driver.
void CabinDials::Turn(Ref<SceneObject> part, const Quat& rest, float degrees) const
{
    if (part)
        part->SetLocalRotation(rest * Space::FromEuler({0, 0, -degrees}));
}

void CabinDials::OnFrame()
{
    constexpr float WheelTurns = 8; // degrees for each of the front wheels
    constexpr float WholeDial = 270;
    if (!car || car->Wheels().empty())
        return;
    Turn(wheel, wheelAtRest, WheelTurns * car->Wheels().front()->Collider().steerAngle);
    const Quat zero(1, 0, 0, 0);
    // At 120 of 240 km/h the needle stands at 135 degrees; past the last mark it stays at 270.
    Turn(speed, zero, WholeDial * std::min(std::abs(car->Speed()) / mostSpeed, 1.0f));
    Turn(revs, zero, WholeDial * std::min(car->EngineRPM() / mostRevs, 1.0f));
}
