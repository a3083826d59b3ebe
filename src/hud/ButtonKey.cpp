#include "hud/ButtonKey.h"

#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "hud/HudPart.h"

KIND(ButtonKey, Component)
{
    FIELD(key);
    FIELD(cap);
}

void ButtonKey::OnStarted()
{
    HudPart::Write(cap->GetBelow<Label>(true).Get(), Input::NameOf(key));
}

void ButtonKey::OnFrame()
{
    const bool hasPointer = Input::Cursor() != CursorMode::Locked;
    HudPart::Show(cap, !hasPointer);
    if (!hasPointer && Input::WentDown(key))
        Get<Button>()->Press();
}
