#include "engine/ui/Selectable.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Taps.h"

RECORD(ColorBlock)
{
    FIELD(normal);
    FIELD(hovered);
    FIELD(pressed);
    FIELD(disabled);
    FIELD(fadeSeconds);
}
KIND(Selectable, PointerReceiver)
{
    FIELD(interactable);
    FIELD(transition);
    FIELD(target);
    FIELD(colors);
    FIELD(hiddenWhenDisabled);
    FIELD(shownWhenDisabled);
    FIELD(ink);
    FIELD(otherInk);
    FIELD(looksDisabled); // a copy has the same objects hidden
}

bool Selectable::IsInteractable() const
{
    return interactable && CanvasGroup::Of(Object()).interactable;
}

void Selectable::SetInteractable(bool value)
{
    interactable = value;
}

Selectable::State Selectable::GetState() const
{
    if (!IsInteractable() || Taps::KeepsWaiting(Object()))
        return State::Disabled;
    return isPressed ? State::Pressed : isHovered ? State::Hovered : State::Normal;
}

void Selectable::OnEnabled()
{
    isHovered = isPressed = false;
    tint = GetState() == State::Disabled ? colors.disabled : colors.normal;
}

void Selectable::OnFrame()
{
    if (const bool isDisabled = GetState() == State::Disabled; isDisabled != looksDisabled) {
        looksDisabled = isDisabled;
        for (const Ref<SceneObject> object : hiddenWhenDisabled)
            object->SetActive(!isDisabled);
        for (const Ref<SceneObject> object : shownWhenDisabled)
            object->SetActive(isDisabled);
        if (ink.a > 0)
            Rewrite(isDisabled ? ink : otherInk, isDisabled ? otherInk : ink);
    }
    Graphic* shown = target ? target.Get() : Get<Graphic>();
    if (transition == Transition::None || !shown)
        return;
    const Color* wanted = &colors.normal;
    switch (GetState()) {
    case State::Normal:
        break;
    case State::Hovered:
        wanted = &colors.hovered;
        break;
    case State::Pressed:
        wanted = &colors.pressed;
        break;
    case State::Disabled:
        wanted = &colors.disabled;
        break;
    }
    const float step = colors.fadeSeconds > 0 ? Clock::UnscaledFrame() / colors.fadeSeconds : 1;
    tint = {Space::MoveTowards(tint.r, wanted->r, step), Space::MoveTowards(tint.g, wanted->g, step),
            Space::MoveTowards(tint.b, wanted->b, step), Space::MoveTowards(tint.a, wanted->a, step)};
    if (transition == Transition::Tint)
        shown->SetTint(tint);
    else
        shown->SetColor(tint);
}

void Selectable::Rewrite(const Color& from, const Color& to)
{
    for (Graphic* part : Object().GetAllBelow<Graphic>(true))
        if (part->GetColor() == from)
            part->SetColor(to);
}

void Selectable::OnPointerEntered(const Pointer& /*pointer*/)
{
    isHovered = true;
}

void Selectable::OnPointerLeft(const Pointer& /*pointer*/)
{
    isHovered = false;
}

void Selectable::OnPressed(const Pointer& /*pointer*/)
{
    isPressed = true;
}

void Selectable::OnReleased(const Pointer& /*pointer*/)
{
    isPressed = false;
}
