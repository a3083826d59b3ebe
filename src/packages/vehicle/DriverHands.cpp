#include "packages/vehicle/DriverHands.h"

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Math.h"
#include "engine/input/Input.h"

#include <algorithm>
#include <cmath>

namespace {

CarInputs pressed, held;
float tilt = 0;
bool areOff = false;

float Follow(float from, float to, float rise, float fall)
{
    const bool isRising = std::abs(to) > std::abs(from) && to * from >= 0;
    return Space::MoveTowards(from, to, (isRising ? rise : fall) * Clock::GameFrame());
}

void Read()
{
    using DriverHands::settings;
    const float ahead = Input::Axis("Vertical");
    const float gas = std::max(std::max(ahead, 0.0f), pressed.throttle);
    const float brake = std::max(std::max(-ahead, 0.0f), pressed.brake);
    held.throttle = settings.isGasGradual ? Follow(held.throttle, gas, 4, 6) : gas;
    held.brake = settings.isBrakeGradual ? Follow(held.brake, brake, 5, 8) : brake;
    const float tilted = settings.controls == DrivingControls::Tilt ? tilt : 0;
    const float aside = std::clamp(Input::Axis("Horizontal") + pressed.steering + tilted, -1.0f, 1.0f);
    held.steering = settings.controls <= DrivingControls::Tilt
                        ? Follow(held.steering, aside, settings.sensitivity * 0.8f, settings.gravity * 1.3f)
                        : aside;
    held.handbrake = Input::IsHeld(Key::Space) ? 1 : pressed.handbrake;
    held.boost = Input::IsHeld(Key::LeftShift) ? 1 : pressed.boost;
    if (gas > 0 || brake > 0 || aside != 0 || held.handbrake > 0 || held.boost > 0)
        areOff = false;
    pressed = {};
}

const Loop::Hook read(Loop::Moment::Begin, 100, &Read);

}

DriverHands::Settings DriverHands::settings;

void DriverHands::Press(const CarInputs& pedals)
{
    pressed.throttle = std::max(pressed.throttle, pedals.throttle);
    pressed.brake = std::max(pressed.brake, pedals.brake);
    pressed.steering += pedals.steering;
    pressed.handbrake = std::max(pressed.handbrake, pedals.handbrake);
    pressed.boost = std::max(pressed.boost, pedals.boost);
}

void DriverHands::Tilt(float part)
{
    tilt = std::clamp(part, -1.0f, 1.0f);
}

CarInputs DriverHands::Now()
{
    return held;
}

void DriverHands::TakeOff()
{
    areOff = true;
}

bool DriverHands::AreOff()
{
    return areOff;
}
