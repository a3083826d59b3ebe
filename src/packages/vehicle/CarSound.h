// What a car sounds like: its engine by revs and load, its tyres by how they slide, the road and the wind by
// speed, and what it runs into. It stands below the car, so that it can be switched off alone.
#pragma once

#include "engine/core/Component.h"

#include <memory>

class AudioSource;
class CarController;
struct AudioMixerGroup;

class CarSound final : public Component {
    MEMBERS_BY_NAME

public:
    float aggressiveness = 0;                     // 0 to 1: louder where it pulls
    std::shared_ptr<AudioMixerGroup> engineMixer; // none: its engine is heard as it is
    bool isEverywhere = false;                    // as loud wherever the camera is; asked when it starts
    float load = -1;                              // 0 to 1 from outside; below 0: it follows the pedal

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void PlayCrash(float speed);
    AudioSource* AddLoop(const char* clip);
    static void Play(Ref<AudioSource> source, float volume, float pitch = 1);

    Ref<CarController> car;
    Ref<AudioSource> pulling, coasting, squeal, rumble;
    float recordedRevs = 3000; // of the engine's loops
    float pulled = 0;
};
