#include "minigames/tests/SeatBelt.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "hud/HudPart.h"
#include "minigames/tests/Warnings.h"

KIND(SeatBelt, Component)
{
    FIELD(button);
    OPERATION(Fasten);
}

void SeatBelt::Fasten()
{
    if (!Warnings::instance || Warnings::instance->SeatBeltOn)
        return;
    Warnings::instance->SeatBeltOn = true;
    if (AudioSource* click = Get<AudioSource>())
        click->Play();
}

void SeatBelt::OnFrame()
{
    HudPart::Show(button, Warnings::instance && !Warnings::instance->SeatBeltOn);
}

void SeatBelt::OnDisabled()
{
    if (Warnings::instance)
        Warnings::instance->SeatBeltOn = false;
}
