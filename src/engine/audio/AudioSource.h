// Plays sounds: one clip of its own at a time, and any number of others over it.
#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/core/Component.h"

#include <vector>

struct AudioMixerGroup;

class AudioSource final : public Component {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<AudioClip> clip;
    std::shared_ptr<AudioMixerGroup> mixer; // none: straight to the ears
    float volume = 1;
    float pitch = 1;    // other clips keep the one that they began with
    int priority = 128; // 0 is heard last to fall silent, 256 first
    bool isLooping = false;
    bool playsWhenEnabled = false;
    bool isPositional = false; // else it sounds the same everywhere
    float minDistance = 1;     // full up to here
    float maxDistance = 20;    // silent from here on

    void Play(); // the own clip from its beginning
    void PlayOneShot(const std::shared_ptr<AudioClip>& other, float volumeScale = 1);
    void Stop(); // the own clip and all others

    // For loops, once a frame: on the way to that volume, as fast as it would rise from nothing to 1 in so
    // many seconds. It plays as long as it is heard.
    void FadeTo(float wanted, float seconds);

    bool IsPlaying() const; // also in a pause of the whole device
    double Time() const;    // in the own clip
    void SetTime(double seconds);

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Start(double position);

    uint32_t own = 0; // the voice that plays the own clip
    std::vector<uint32_t> others;
};
