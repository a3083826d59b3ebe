#include "engine/audio/AudioMixerGroup.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(AudioMixerGroup)
{
    FIELD(volume);
    FIELD(highs);
}

static const RecordAsset<AudioMixerGroup> asset("AudioMixerGroup");
