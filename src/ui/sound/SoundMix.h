// How loud each kind of sound is, from assets/records/SoundMix.xml.
#pragma once

#include "ui/sound/GameSound.h"

struct SoundMix {
    float ui = 1;
    float voice = 1;
    float sfx = 1;
    float tools = 1;

    float Bus(GameSound::Bus bus) const;
};
