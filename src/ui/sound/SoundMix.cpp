/*
 * Reads the levels of the buses from a record and gives the one that belongs to a bus.
 */
#include "ui/sound/SoundMix.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(SoundMix)
{
    FIELD(ui);
    FIELD(voice);
    FIELD(sfx);
    FIELD(tools);
}

static const RecordAsset<SoundMix> asset("SoundMix");

float SoundMix::Bus(GameSound::Bus bus) const
{
    switch (bus) {
    case GameSound::Bus::UI:
        return ui;
    case GameSound::Bus::Voice:
        return voice;
    case GameSound::Bus::Tool:
        return tools;
    // Leaves the switch, so that a value outside the enum gets the sfx level too.
    case GameSound::Bus::Sfx:
        break;
    }
    return sfx;
}
