#include "ui/sound/Horn.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"

KIND(Horn, Component)
{
    FIELD(hornSource);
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
