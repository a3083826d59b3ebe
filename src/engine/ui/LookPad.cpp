/*
 * Turns the movement of the finger that pressed here into a speed, or zero while none is held.
 */
#include "engine/ui/LookPad.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"

#include <algorithm>

KIND(LookPad, PointerReceiver) {}

void LookPad::OnPressed(const Pointer& pointer)
{
    finger = pointer.finger;
    isHeld = true;
    pressedIn = Clock::FrameCount();
}

Vec2 LookPad::Drag() const
{
    const auto& pointers = Pointers::All();
    const auto held = std::ranges::find(pointers, finger, &Pointer::finger);
    // The frame of the press itself doesn't count as dragging.
    const bool hasBegun = Clock::FrameCount() > pressedIn;
    if (!isHeld || !hasBegun || held == pointers.end() || !IsActiveAndEnabled())
        return Vec2(0);
    const float pixels = Canvas::ScreenSize().y / 1080 * Input::PixelsPerMouseUnit;
    // Per second, whatever the frame rate; the lower bound avoids dividing by zero.
    return held->movement / pixels / std::max(Clock::UnscaledFrame(), 0.001f);
}
