#include "ui/PressScale.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Motion.h"

KIND(PressScale, PointerReceiver)
{
    FIELD(pressedScale);
    FIELD(speed);
}

void PressScale::OnCreated()
{
    rest = Object().LocalScale();
}

void PressScale::OnFrame()
{
    const Vec3 goal = pressed ? rest * pressedScale : rest;
    const Vec3 scale = Object().LocalScale();
    if (scale == goal)
        return;
    const Vec3 next = glm::mix(scale, goal, Motion::Approach(speed, Clock::UnscaledFrame()));
    Object().SetLocalScale(glm::distance(next, goal) < 0.0005f ? goal : next);
}

void PressScale::OnDisabled()
{
    pressed = false;
    Object().SetLocalScale(rest);
}

void PressScale::OnPressed(const Pointer& /*pointer*/)
{
    pressed = true;
}

void PressScale::OnReleased(const Pointer& /*pointer*/)
{
    pressed = false;
}

void PressScale::OnPointerLeft(const Pointer& /*pointer*/)
{
    pressed = false;
}
