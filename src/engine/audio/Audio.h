// What is heard: all sounds that play, as many of them as the device mixes, the most important first.
//
// Sounds run on the clock, not on the device, so without one everything goes on in silence.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

#include <memory>

class AudioClip;
class AudioSource;

struct Voice {
    std::shared_ptr<const AudioClip> clip;
    Ref<AudioSource> source; // where it comes from, and with what volume
    float volume = 1;        // of its own, besides the source's
    float pitch = 1;
    bool followsPitch = false; // that of the source, such as an engine's
    bool isLooping = false;
    double position = 0; // seconds from the clip's beginning
};

namespace Audio {

float ListenerVolume();
void SetListenerVolume(float volume); // 0 to 1; sounds go on unheard

// The device sleeps, as in the background: everything stands still and still counts as playing. What begins
// again and again meanwhile is heard once after it. It returns how it was, for whoever sends to sleep what
// may be asleep already.
bool SetPaused(bool paused);

using VoiceId = uint32_t;
VoiceId Start(Voice voice);
void Stop(VoiceId id);
Voice* Find(VoiceId id); // none when it has ended
size_t VoiceCount();

void Update(); // once a frame

inline constexpr size_t MostHeard = 32;

}
