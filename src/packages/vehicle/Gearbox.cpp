#include "packages/vehicle/Gearbox.h"

#include <algorithm>

void Gearbox::ShiftUp()
{
    ShiftTo(index + 1);
}

void Gearbox::ShiftDown()
{
    ShiftTo(index - 1);
}

void Gearbox::ShiftTo(int newIndex)
{
    newIndex = std::clamp(newIndex, 0, count - 1);
    if (newIndex == index || IsChanging())
        return;
    index = newIndex;
    constexpr float Longest = 0.35f; // that the engine is parted from the wheels
    changingFor = std::min(shiftDelay, Longest);
    waitingFor = shiftDelay;
}

void Gearbox::Turn(int newDirection)
{
    if (newDirection == direction || IsChanging())
        return;
    direction = newDirection;
    index = 0;
    changingFor = 0.2f;
}

void Gearbox::Step(float seconds)
{
    changingFor = std::max(changingFor - seconds, 0.0f);
    waitingFor = std::max(waitingFor - seconds, 0.0f);
}
