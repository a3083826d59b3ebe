#include "engine/ui/Toggle.h"

#include "engine/core/Members.h"

KIND(Toggle, Selectable)
{
    FIELD(isOn);
    FIELD(shownWhenOn);
    FIELD(shownWhenOff);
    FIELD(onValueChanged);
    OPERATION(SetOn);
}

void Toggle::SetOn(bool on)
{
    if (on == isOn)
        return;
    SetOnSilently(on);
    onValueChanged.Raise(on);
}

void Toggle::SetOnSilently(bool on)
{
    isOn = on;
    Show();
}

void Toggle::Show() const
{
    if (shownWhenOn)
        shownWhenOn->SetActive(isOn);
    if (shownWhenOff)
        shownWhenOff->SetActive(!isOn);
}

void Toggle::OnEnabled()
{
    Selectable::OnEnabled();
    Show();
}

void Toggle::OnClicked(const Pointer& /*pointer*/)
{
    if (IsInteractable())
        SetOn(!isOn);
}
