#include "engine/audio/AudioDevice.h"

#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <string>
#include <unordered_map>
#include <utility>

namespace {

constexpr int StreamBufferCount = 4;
constexpr double StreamBufferSeconds = 0.2;

ALenum FormatOf(const AudioClip& clip)
{
    return clip.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
}

class Connection {
public:
    Connection()
        : device(alcOpenDevice(nullptr)), context(device ? alcCreateContext(device, nullptr) : nullptr)
    {
        alcMakeContextCurrent(context);
        alDistanceModel(AL_NONE); // loudness is the mixer's business
        alGenFilters(1, &filter);
        alFilteri(filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    }
    ~Connection()
    {
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
        alcCloseDevice(device);
    }
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    bool IsOpen() const { return context; }
    bool HasGone() const
    {
        ALCint isConnected = ALC_TRUE;
        alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        return !isConnected;
    }
    // A source takes a copy of the filter, so one does for all.
    void Filter(ALuint source, float highs)
    {
        alFilterf(filter, AL_LOWPASS_GAINHF, std::clamp(highs, 0.0f, 1.0f));
        alSourcei(source, AL_DIRECT_FILTER, ALint(filter));
    }

private:
    ALCdevice* device;
    ALCcontext* context;
    ALuint filter = 0;
};

std::optional<Connection> connection;

// When to look for a device again. A failed opening fills the console, so it takes others than the last time.
class Search {
public:
    Search() { setenv("ALSOFT_CONF", "assets/sounds/openal.conf", 0); } // for the library's first call
    bool IsDue()
    {
        constexpr double LookEvery = 3;
        constexpr int TriesForEach = 2; // one that has just come may not be ready
        if (Clock::UnscaledTime() < nextLook)
            return false;
        nextLook = Clock::UnscaledTime() + LookEvery;
        if (std::string found = DeviceNames(); found != names) {
            names = std::move(found);
            triesLeft = TriesForEach;
        }
        return triesLeft-- > 0;
    }
    void Forget() { names.clear(); } // the same one may come back

private:
    static std::string DeviceNames()
    {
        const char* each = alcGetString(nullptr, ALC_ALL_DEVICES_SPECIFIER);
        std::string all;
        for (; each && *each; each += std::strlen(each) + 1) // an empty one ends them
            all += each + std::string("\n");
        return all;
    }

    double nextLook = 0;
    std::string names;
    int triesLeft = 1; // also where none has a name
};
Search search;

struct BufferedClip {
    std::weak_ptr<const AudioClip> clip;
    ALuint buffer = 0;
};
std::unordered_map<const AudioClip*, BufferedClip> buffers;

// A sound that begins or is cut off in the middle of its wave clicks, so it gets a moment to rise or fall.
constexpr double FadeSeconds = 0.05;
constexpr double MixSeconds = 0.03; // after which the card has begun: until then it takes any volume at once

struct Fading {
    ALuint source;
    std::vector<uint32_t> streamBuffers;
    std::shared_ptr<const AudioClip> clip; // whose buffer it reads
    double end = Clock::UnscaledTime() + FadeSeconds;
};
std::vector<Fading>& fading = *new std::vector<Fading>; // voices still fall silent while the process ends

void End(const Fading& each)
{
    alDeleteSources(1, &each.source);
    alDeleteBuffers(ALsizei(each.streamBuffers.size()), each.streamBuffers.data());
}

// The samples of a whole clip, shared by all voices that play it.
ALuint BufferOf(const std::shared_ptr<const AudioClip>& clip)
{
    std::erase_if(buffers, [](const auto& entry) {
        if (!entry.second.clip.expired())
            return false;
        alDeleteBuffers(1, &entry.second.buffer);
        return true;
    });
    BufferedClip& entry = buffers[clip.get()];
    if (entry.buffer == 0) {
        entry.clip = clip;
        alGenBuffers(1, &entry.buffer);
        alBufferData(entry.buffer, FormatOf(*clip), clip->Samples().data(),
                     ALsizei(clip->Samples().size() * sizeof(int16_t)), clip->Rate());
    }
    return entry.buffer;
}

}

bool AudioDevice::IsOpen()
{
    if (connection || !search.IsDue())
        return connection.has_value();
    connection.emplace();
    if (connection->IsOpen()) {
        search.Forget();
        return true;
    }
    connection.reset();
    Log::Info("No sound device: the game plays on in silence");
    return false;
}

bool AudioDevice::HasGone()
{
    return connection && connection->HasGone();
}

void AudioDevice::EndFaded()
{
    std::erase_if(fading, [now = Clock::UnscaledTime()](const Fading& each) {
        if (each.end > now)
            return false;
        End(each);
        return true;
    });
}

void AudioDevice::Close()
{
    std::ranges::for_each(fading, End);
    fading.clear();
    buffers.clear(); // they go with the device
    connection.reset();
}

void AudioDevice::Channel::Begin(const Voice& voice)
{
    clip = voice.clip;
    risesFrom.reset();
    constexpr double LongestBeat = 0.2; // seconds: such a loop ticks, and lives by its first moment
    if (voice.position > 0 || (voice.isLooping && clip->Length() > LongestBeat))
        risesFrom = Clock::UnscaledTime() + MixSeconds;
    alGenSources(1, &source);
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_SOURCE_RADIUS, 0.95f); // a sound from the side reaches the other ear too
    if (clip->IsStreamed()) {
        stream = std::make_unique<AudioStream>(clip);
        stream->Seek(voice.position);
        streamBuffers.resize(StreamBufferCount);
        alGenBuffers(StreamBufferCount, streamBuffers.data());
        freeBuffers = streamBuffers;
        FillStream(voice.isLooping);
    } else {
        alSourcei(source, AL_BUFFER, ALint(BufferOf(clip)));
        alSourcef(source, AL_SEC_OFFSET, float(voice.position));
    }
}

void AudioDevice::Channel::FillStream(bool isLooping)
{
    ALint played = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
    for (; played > 0; --played) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        freeBuffers.push_back(buffer);
    }
    static std::vector<int16_t> samples;
    while (!freeBuffers.empty()) {
        samples.resize(size_t(clip->Rate() * StreamBufferSeconds) * size_t(clip->Channels()));
        const size_t count = stream->Read(samples, isLooping);
        if (count == 0)
            return;
        alBufferData(freeBuffers.back(), FormatOf(*clip), samples.data(), ALsizei(count * sizeof(int16_t)),
                     clip->Rate());
        alSourceQueueBuffers(source, 1, &freeBuffers.back());
        freeBuffers.pop_back();
    }
}

void AudioDevice::Channel::Play(const Voice& voice, float loudness, float highs, const Vec3& direction)
{
    const bool isNew = source == 0;
    if (isNew)
        Begin(voice);
    else if (stream)
        FillStream(voice.isLooping);
    const double risen = risesFrom ? (Clock::UnscaledTime() - *risesFrom) / FadeSeconds : 1;
    alSourcef(source, AL_GAIN, loudness * float(std::clamp(risen, 0.0, 1.0)));
    connection->Filter(source, highs);
    alSourcef(source, AL_PITCH, std::max(voice.pitch, 0.01f));
    // The library's ears look along -z.
    alSource3f(source, AL_POSITION, direction.x, direction.y, -direction.z);
    if (!stream)
        alSourcei(source, AL_LOOPING, voice.isLooping);
    // A stream that ran dry goes on when it has samples again; a whole clip that has ended is left alone.
    ALint state = AL_STOPPED, queued = 0;
    if (stream) {
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        alGetSourcei(source, AL_BUFFERS_QUEUED, &queued);
    }
    if (isNew || (queued > 0 && state != AL_PLAYING))
        alSourcePlay(source);
}

void AudioDevice::Channel::Silence()
{
    if (source == 0)
        return;
    alSourcef(source, AL_GAIN, 0);
    fading.push_back({source, std::exchange(streamBuffers, {}), std::exchange(clip, nullptr)});
    source = 0;
    freeBuffers.clear();
    stream.reset();
}

void AudioDevice::Channel::SetPaused(bool paused)
{
    if (source == 0)
        return;
    ALint state = AL_INITIAL;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (paused)
        alSourcePause(source);
    else if (state == AL_PAUSED) // what had ended would begin anew
        alSourcePlay(source);
}
