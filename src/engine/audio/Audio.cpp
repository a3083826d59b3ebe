#include "engine/audio/Audio.h"

#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioDevice.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioMixerGroup.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Borrowed.h"
#include "engine/core/Clock.h"
#include "engine/core/Components.h"
#include "engine/core/Loop.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

struct Playing {
    Audio::VoiceId id;
    Voice voice;
    bool hasBegun = false; // from its first update on
    float loudness = 0;
    AudioDevice::Channel channel; // while it is heard
};

std::vector<std::unique_ptr<Playing>> playing;
Audio::VoiceId lastId = 0;
float listenerVolume = 1;
bool isPaused = false;

const Loop::Hook update(Loop::Moment::Draw, 100, &Audio::Update);

const AudioListener* FirstListener()
{
    Borrowed<Component*> listeners;
    Components::FindAll(*kindOf<AudioListener>, false, *listeners);
    const auto found = std::ranges::find_if(*listeners, &Component::IsActiveAndEnabled);
    return found != listeners.end() ? static_cast<const AudioListener*>(*found) : nullptr;
}

// Full within the source's near distance, silent beyond the far one, in a straight line between them.
float LoudnessOf(const Voice& voice, const AudioListener* listener)
{
    const AudioSource& source = *voice.source;
    float loudness = voice.volume * source.volume * listenerVolume;
    if (source.mixer)
        loudness *= source.mixer->volume;
    if (source.isPositional && listener) {
        const float distance = glm::distance(source.Object().Position(), listener->Object().Position());
        const float range = std::max(source.maxDistance - source.minDistance, 0.001f);
        loudness *= std::clamp((source.maxDistance - distance) / range, 0.0f, 1.0f);
    }
    return loudness;
}

// Direction as the ears have it; a source without a place is straight ahead.
Vec3 DirectionOf(const AudioSource& source, const AudioListener* listener)
{
    if (!source.isPositional || !listener)
        return Space::Forward;
    const Vec3 local =
        listener->Object().DirectionToLocal(source.Object().Position() - listener->Object().Position());
    const float distance = glm::length(local);
    return distance > 0.01f ? local / distance : Space::Forward;
}

}

float Audio::ListenerVolume()
{
    return listenerVolume;
}

void Audio::SetListenerVolume(float volume)
{
    listenerVolume = std::clamp(volume, 0.0f, 1.0f);
}

bool Audio::SetPaused(bool paused)
{
    const bool wasPaused = std::exchange(isPaused, paused);
    if (paused != wasPaused)
        for (const auto& each : playing)
            each->channel.SetPaused(paused);
    return wasPaused;
}

Audio::VoiceId Audio::Start(Voice voice)
{
    if (isPaused)
        std::erase_if(playing, [&voice](const auto& each) {
            return !each->hasBegun && each->voice.clip == voice.clip && each->voice.source == voice.source;
        });
    playing.push_back(std::make_unique<Playing>());
    playing.back()->id = ++lastId;
    playing.back()->voice = std::move(voice);
    return lastId;
}

void Audio::Stop(VoiceId id)
{
    std::erase_if(playing, [id](const auto& each) { return each->id == id; });
}

Voice* Audio::Find(VoiceId id)
{
    const auto found = std::ranges::find(playing, id, &Playing::id);
    return found != playing.end() ? &(*found)->voice : nullptr;
}

size_t Audio::VoiceCount()
{
    return playing.size();
}

void Audio::Update()
{
    AudioDevice::EndFaded();
    if (isPaused)
        return;
    std::erase_if(playing, [](const auto& each) {
        Voice& voice = each->voice;
        if (!voice.source)
            return true;
        if (!std::exchange(each->hasBegun, true))
            return false;
        if (voice.followsPitch)
            voice.pitch = voice.source->pitch;
        voice.position += Clock::UnscaledFrame() * voice.pitch;
        const double length = voice.clip->Length();
        if (voice.position < length)
            return false;
        voice.position = std::fmod(voice.position, length);
        return !voice.isLooping;
    });
    if (AudioDevice::HasGone()) {
        for (const auto& each : playing)
            each->channel.Silence();
        AudioDevice::Close();
    }
    if (playing.empty() || !AudioDevice::IsOpen())
        return;

    const AudioListener* listener = FirstListener();
    for (const auto& each : playing)
        each->loudness = LoudnessOf(each->voice, listener);
    // The least important channels fall silent first, and among equals the quietest.
    std::ranges::sort(playing, [](const auto& left, const auto& right) {
        const bool leftIsHeard = left->loudness > 0, rightIsHeard = right->loudness > 0;
        if (leftIsHeard != rightIsHeard)
            return leftIsHeard;
        const int leftPriority = left->voice.source->priority, rightPriority = right->voice.source->priority;
        if (leftPriority != rightPriority)
            return leftPriority < rightPriority;
        return left->loudness != right->loudness ? left->loudness > right->loudness : left->id < right->id;
    });
    for (size_t i = playing.size(); i-- > 0;)
        if (i >= MostHeard || playing[i]->loudness <= 0)
            playing[i]->channel.Silence();
    for (size_t i = 0; i < std::min(playing.size(), MostHeard); ++i) {
        Playing& each = *playing[i];
        if (each.loudness <= 0)
            continue;
        const AudioSource& source = *each.voice.source;
        each.channel.Play(each.voice, each.loudness, source.mixer ? source.mixer->highs : 1,
                          DirectionOf(source, listener));
    }
}
