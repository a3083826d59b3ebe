#include "packages/vehicle/DrivingWheel.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "packages/vehicle/DriverHands.h"

#include <algorithm>
#include <cmath>

KIND(DrivingWheel, PointerReceiver)
{
    FIELD(mostDegrees);
}

float DrivingWheel::AngleOf(const Vec2& pixels) const
{
    const Canvas* canvas = Canvas::Of(Object());
    const Vec2 way = pixels - (canvas ? canvas->ToScreen(Object().Position()) : Vec2(0));
    return glm::degrees(std::atan2(way.x, way.y));
}

void DrivingWheel::OnPressed(const Pointer& pointer)
{
    finger = pointer.finger;
    isHeld = true;
    heldAt = AngleOf(pointer.position);
}

void DrivingWheel::OnDisabled()
{
    isHeld = false;
    turned = 0;
}

void DrivingWheel::OnFrame()
{
    const auto& pointers = Pointers::All();
    const auto holding = std::ranges::find(pointers, finger, &Pointer::finger);
    if (isHeld && holding != pointers.end()) {
        const float now = AngleOf(holding->position);
        turned = std::clamp(turned + Space::DeltaAngle(heldAt, now), -mostDegrees, mostDegrees);
        heldAt = now;
    } else
        turned = Space::MoveTowards(turned, 0, 420 * Clock::GameFrame());
    Object().SetLocalRotation(Space::FromEuler({0, 0, -turned}));
    DriverHands::Press({.steering = turned / mostDegrees});
}
