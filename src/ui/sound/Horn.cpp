#include "ui/sound/Horn.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"

KIND(Horn, Component)
{
    FIELD(hornSource);
    FIELD(key);
    OPERATION(PlayHorn);
    OPERATION(StopHorn);
}

void Horn::PlayHorn()
{
    hornSource->Play();
}

void Horn::StopHorn()
{
    hornSource->Stop();
}

void Horn::OnFrame()
{
    if (Input::WentDown(key))
        PlayHorn();
    else if (Input::WentUp(key))
        StopHorn();
}
