#include "engine/ui/Button.h"

#include "engine/core/Members.h"

KIND(Button, Selectable)
{
    FIELD(onClick);
    OPERATION(Press);
}

void Button::Press()
{
    if (IsActiveAndEnabled() && IsInteractable())
        onClick.Raise();
}

void Button::OnClicked(const Pointer& /*pointer*/)
{
    Press();
}
