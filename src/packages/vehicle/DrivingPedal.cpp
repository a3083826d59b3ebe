#include "packages/vehicle/DrivingPedal.h"

#include "engine/core/Members.h"
#include "packages/vehicle/DriverHands.h"

#include <algorithm>
#include <map>

KIND(DrivingPedal, PointerReceiver)
{
    FIELD(type);
}

static std::map<int64_t, const DrivingPedal*> held; // by each finger

void DrivingPedal::OnPressed(const Pointer& pointer)
{
    held[pointer.finger] = this;
}

void DrivingPedal::OnPointerEntered(const Pointer& pointer)
{
    if (const auto finger = held.find(pointer.finger); finger != held.end())
        finger->second = this;
}

void DrivingPedal::OnReleased(const Pointer& pointer)
{
    held.erase(pointer.finger);
}

void DrivingPedal::OnDisabled()
{
    std::erase_if(held, [this](const auto& each) { return each.second == this; });
}

void DrivingPedal::OnFrame()
{
    if (std::ranges::none_of(held, [this](const auto& each) { return each.second == this; }))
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
