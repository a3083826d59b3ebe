#include "packages/vehicle/DrivingPedal.h"

#include "engine/core/Members.h"
#include "packages/vehicle/DriverHands.h"

KIND(DrivingPedal, PointerReceiver)
{
    FIELD(type);
}

void DrivingPedal::OnFrame()
{
    if (fingers == 0)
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
        pressed.throttle = pressed.boost = 1; // the thumb has left the gas for it
        break;
    }
    DriverHands::Press(pressed);
}
