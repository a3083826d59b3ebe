#include "engine/ui/Joystick.h"

#include "engine/core/Members.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>
#include <utility>

KIND(Joystick, PointerReceiver)
{
    FIELD(ring);
    FIELD(knob);
}

void Joystick::OnEnabled()
{
    isHeld = false;
    if (ring)
        restingPlace = ring->Position();
}

void Joystick::OnPressed(const Pointer& pointer)
{
    finger = pointer.finger;
    isHeld = true;
    // A thumb that has held it all along, also while something lay over it, still pushes the same way.
    center = pointer.pressed == &Object() ? pointer.pressedAt : pointer.position;
    Canvas* canvas = Canvas::Of(Object());
    if (!canvas || !ring || !ring->ParentRectangle())
        return;
    const Rectangle& area = *ring->ParentRectangle();
    const Vec2 place = area.WorldToLocal(canvas->Root().FromScreen(center));
    const Vec2 anchor = area.LocalArea().min + area.Size() * ring->AnchorMin();
    ring->SetPosition(place - anchor);
}

// A thumb may have come down while something lay over the stick, or hid it.
void Joystick::TakeWaitingThumb()
{
    for (const Pointer& each : Pointers::All()) {
        const bool isWanted = each.pressed && each.pressed != &Object() && each.pressed->IsActive();
        const auto* over = each.over ? each.over->GetAbove<PointerReceiver>() : nullptr;
        if (each.isFinger && !isWanted && over && &over->Object() == &Object())
            return OnPressed(each);
    }
}

void Joystick::LetGo()
{
    if (std::exchange(isHeld, false) && ring)
        ring->SetPosition(restingPlace);
}

Vec2 Joystick::Value() const
{
    const auto& pointers = Pointers::All();
    const auto held = std::ranges::find(pointers, finger, &Pointer::finger);
    const Canvas* canvas = Canvas::Of(Object());
    if (!isHeld || held == pointers.end() || !canvas || !ring || !IsActiveAndEnabled())
        return Vec2(0);
    const float reach = std::max(ring->Size().x / 2 * canvas->Scale(), 1.0f);
    const Vec2 value = (held->position - center) / reach;
    return value / std::max(glm::length(value), 1.0f);
}

void Joystick::OnLateFrame()
{
    if (std::ranges::find(Pointers::All(), finger, &Pointer::finger) == Pointers::All().end())
        LetGo(); // the end of a press that was another's isn't told here
    if (!isHeld)
        TakeWaitingThumb();
    if (knob && ring)
        knob->SetPosition(Value() * ring->Size() * 0.5f);
}
