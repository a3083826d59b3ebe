// The sound card through OpenAL. Only the mixer in Audio.cpp speaks to it.
//
// There may be none at first, and one may go, such as a headset: another is looked for now and then.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

class AudioClip;
class AudioStream;
struct Voice;

namespace AudioDevice {

bool IsOpen();  // opened when it is asked for; false: there is none yet
bool HasGone(); // what it played is heard no more: silence all channels, then close it
void Close();
void EndFaded(); // once a frame: what was silenced a moment ago

// A voice that is heard, with the buffers that it reads from.
class Channel {
public:
    Channel() = default;
    ~Channel() { Silence(); }
    Channel(const Channel&) = delete;
    Channel& operator=(const Channel&) = delete;

    // Begins where the voice is, and follows its changes from then on.
    void Play(const Voice& voice, float loudness, float highs, const Vec3& direction);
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
    std::optional<double> risesFrom;   // in unscaled time; none: the sound has a beginning of its own
};

}
