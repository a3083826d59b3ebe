#include "packages/vehicle/DrivingPedal.h"

#include "engine/core/Members.h"
#include "packages/vehicle/DriverHands.h"

KIND(DrivingPedal, PointerReceiver)
{
    FIELD(type);
}

void DrivingPedal::OnPressed(const Pointer& /*pointer*/)
{
    isPressed = true;
}

void DrivingPedal::OnReleased(const Pointer& /*pointer*/)
{
    isPressed = false;
}

void DrivingPedal::OnDisabled()
{
    isPressed = false;
}

void DrivingPedal::OnFrame()
{
    if (!isPressed)
        return;
    CarInputs pressed;
    switch (type) {
    case PedalType::Gas:
        pressed.throttle = 1;
        break;
    case PedalType::Brake:
        pressed.brake = 1;
        break;
    case PedalType::Left:
        pressed.steering = -1;
        break;
    case PedalType::Right:
        pressed.steering = 1;
        break;
    case PedalType::Handbrake:
        pressed.handbrake = 1;
        break;
    case PedalType::Boost:
        pressed.boost = 1;
        break;
    }
    DriverHands::Press(pressed);
}
