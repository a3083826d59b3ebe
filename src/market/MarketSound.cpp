#include "market/MarketSound.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "town/TriggerCarSpawn.h"

KIND(MarketSound, Component)
{
    FIELD(loops);
    FIELD(volume);
}

void MarketSound::OnStarted()
{
    sellers = Object().GetAbove<TriggerCarSpawn>();
}

void MarketSound::OnFrame()
{
    constexpr float FadeSeconds = 2;
    const bool isOpen = sellers && sellers->IsOpen();
    for (const Ref<AudioSource>& loop : loops)
        loop->FadeTo(isOpen ? volume : 0, FadeSeconds);
}
