/*
 * Chooses the clip and the pitch for one playing of a sound. The time and place of the last choice
 * are kept in the record itself, so those who share a record share its cooldown too.
 */
#include "ui/sound/GameSound.h"

#include "engine/audio/AudioClip.h"
#include "engine/content/RecordAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"

RECORD(GameSound)
{
    FIELD(bus);
    FIELD(clips);
    FIELD(femaleClips);
    FIELD(volume);
    FIELD(pitchJitter);
    FIELD(cooldown);
}

static const RecordAsset<GameSound> asset("GameSound");

std::shared_ptr<AudioClip> GameSound::Pick(bool female)
{
    const double now = Clock::RealTime();
    if (now - lastPlayed < cooldown)
        return nullptr;
    const auto& variants = female && !femaleClips.empty() ? femaleClips : clips;
    // A sound without clips returns before the time is noted, so no cooldown starts.
    if (variants.empty())
        return nullptr;
    const int count = int(variants.size());
    int index = Random::Shared().Below(count);
    // A repeat moves on by one: of three variants, 2 becomes (2 + 1) % 3 = 0. A sole variant may
    // repeat.
    if (count > 1 && index == lastIndex)
        index = (index + 1) % count;
    lastIndex = index;
    lastPlayed = now;
    return variants[size_t(index)];
}

float GameSound::Pitch() const
{
    return pitchJitter > 0 ? 1 + Random::Shared().Between(-pitchJitter, pitchJitter) : 1;
}
