#include "town/NpcVoice.h"

#include "engine/audio/AudioClip.h"
#include "engine/core/Members.h"

KIND(NpcVoice, Component)
{
    FIELD(clip);
    FIELD(volume);
}
