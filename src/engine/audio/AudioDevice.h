// The sound card through OpenAL. Only the mixer in Audio.cpp speaks to it.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <memory>
#include <vector>

class AudioClip;
class AudioStream;
struct Voice;

namespace AudioDevice {

bool IsOpen(); // opened when first asked; false: there is none, and it stays silent

// A voice that is heard, with the buffers that it reads from.
class Channel {
public:
    Channel() = default;
    ~Channel() { Silence(); }
    Channel(const Channel&) = delete;
    Channel& operator=(const Channel&) = delete;

    // Begins where the voice is, and follows its changes from then on.
    void Play(const Voice& voice, float loudness, const Vec3& direction);
    void Silence();
    void SetPaused(bool paused);

private:
    void Begin(const Voice& voice);
    void FillStream(bool isLooping);

    uint32_t source = 0;
    std::shared_ptr<const AudioClip> clip;
    std::unique_ptr<AudioStream> stream;
    std::vector<uint32_t> streamBuffers;
    std::vector<uint32_t> freeBuffers; // of those
};

}
