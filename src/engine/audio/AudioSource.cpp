#include "engine/audio/AudioSource.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixerGroup.h"
#include "engine/core/Clock.h"
#include "engine/core/Math.h"
#include "engine/core/Members.h"

KIND(AudioListener, Component) {}
KIND(AudioSource, Component)
{
    FIELD(clip);
    FIELD(mixer);
    FIELD(volume);
    FIELD(pitch);
    FIELD(priority);
    FIELD(isLooping);
    FIELD(playsWhenEnabled);
    FIELD(isPositional);
    FIELD(minDistance);
    FIELD(maxDistance);
    OPERATION(Play);
    OPERATION(Stop);
}

void AudioSource::Start(double position)
{
    Audio::Stop(own);
    own = 0;
    if (clip && IsActiveAndEnabled())
        own = Audio::Start({clip, this, 1, pitch, true, isLooping, position});
}

void AudioSource::Play()
{
    Start(0);
}

void AudioSource::PlayOneShot(const std::shared_ptr<AudioClip>& other, float volumeScale)
{
    if (!other || !IsActiveAndEnabled())
        return;
    std::erase_if(others, [](uint32_t voice) { return !Audio::Find(voice); });
    others.push_back(Audio::Start({other, this, volumeScale, pitch, false, false, 0}));
}

void AudioSource::Stop()
{
    Audio::Stop(std::exchange(own, 0));
    for (const uint32_t voice : others)
        Audio::Stop(voice);
    others.clear();
}

void AudioSource::FadeTo(float wanted, float seconds)
{
    volume = Space::MoveTowards(volume, wanted, Clock::UnscaledFrame() / seconds);
    if (const bool isHeard = volume > 0; isHeard != IsPlaying())
        isHeard ? Play() : Stop();
}

bool AudioSource::IsPlaying() const
{
    return Audio::Find(own) || std::ranges::any_of(others, [](uint32_t voice) { return Audio::Find(voice); });
}

double AudioSource::Time() const
{
    const Voice* voice = Audio::Find(own);
    return voice ? voice->position : 0;
}

void AudioSource::SetTime(double seconds)
{
    if (Audio::Find(own))
        Start(seconds);
}

void AudioSource::OnEnabled()
{
    if (playsWhenEnabled)
        Play();
}

void AudioSource::OnDisabled()
{
    Stop();
}
