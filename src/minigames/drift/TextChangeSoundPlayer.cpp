#include "minigames/drift/TextChangeSoundPlayer.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(TextChangeSoundPlayer, Component)
{
    FIELD(text);
    FIELD(sound);
}

void TextChangeSoundPlayer::OnCreated()
{
    audioSource = Get<AudioSource>();
    if (!audioSource) {
        Log::Warning("Missing AudioSource component on TextChangeSoundPlayer.");
        return SetEnabled(false);
    }
    audioSource->clip = sound;
    audioSource->isLooping = true;
    if (text)
        lastValue = text->Text();
}

void TextChangeSoundPlayer::OnLateFrame()
{
    constexpr double Rest = 0.1; // seconds
    if (!text || text->Text().empty())
        return;
    if (text->Text() != lastValue) {
        lastValue = text->Text();
        lastChange = Clock::UnscaledTime();
    }
    const bool changes = lastChange > 0 && Clock::UnscaledTime() - lastChange < Rest;
    if (changes && !audioSource->IsPlaying())
        audioSource->Play();
    else if (!changes && audioSource->IsPlaying())
        audioSource->Stop();
}
