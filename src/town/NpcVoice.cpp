/*
 * Plays a character's voice clip at its own volume; PlayOn does so for a character that may have
 * no voice.
 */
#include "town/NpcVoice.h"

#include "engine/audio/AudioClip.h"
#include "engine/core/Members.h"
#include "ui/sound/GameAudio.h"

KIND(NpcVoice, Component)
{
    FIELD(clip);
    FIELD(volume);
    OPERATION(Play);
}

void NpcVoice::PlayOn(const Component& npc)
{
    if (NpcVoice* voice = npc.Get<NpcVoice>())
        voice->Play();
}

void NpcVoice::Play()
{
    GameAudio::PlayVoice(clip, volume);
}
