#include "engine/ui/PressMotion.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Selectable.h"

KIND(PressMotion, PointerReceiver)
{
    FIELD(face);
    FIELD(depth);
}

namespace {

constexpr float DownSeconds = 0.06f;
constexpr float UpSeconds = 0.12f;

}

void PressMotion::Show(float newDown)
{
    if (newDown == down || !face)
        return;
    face->SetPosition(face->Position() - Vec2(0, (newDown - down) * depth));
    down = newDown;
}

void PressMotion::OnFrame()
{
    const float step = Clock::UnscaledFrame() / (isPressed ? DownSeconds : UpSeconds);
    Show(Space::MoveTowards(down, isPressed ? 1.0f : 0.0f, step));
}

void PressMotion::OnPressed(const Pointer& /*pointer*/)
{
    const Selectable* control = Get<Selectable>();
    isPressed = !control || control->IsInteractable();
}

void PressMotion::OnReleased(const Pointer& /*pointer*/)
{
    isPressed = false;
}

void PressMotion::OnDisabled()
{
    isPressed = false;
    Show(0);
}
