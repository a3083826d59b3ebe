#include "minigames/road/SeatBelt.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "hud/HudPart.h"
#include "minigames/road/Warnings.h"
#include "ui/UiPulseScale.h"

KIND(SeatBelt, Component)
{
    FIELD(button);
    OPERATION(Fasten);
}

void SeatBelt::Fasten()
{
    if (!Warnings::instance || Warnings::instance->SeatBeltOn)
        return;
    Warnings::instance->SeatBeltOn = hasLearnt = true;
    if (AudioSource* click = Get<AudioSource>())
        click->Play();
}

void SeatBelt::OnFrame()
{
    const Warnings* hub = Warnings::instance.Get();
    HudPart::Show(button, hub && !hub->SeatBeltOn);
    if (UiPulseScale* pulse = button ? button->Get<UiPulseScale>().Get() : nullptr)
        pulse->SetEnabled(hub && hub->SeatBeltFailed && !hasLearnt);
}

void SeatBelt::OnDisabled()
{
    if (Warnings::instance)
        Warnings::instance->SeatBeltOn = false;
}
