// What a car sounds like: its engine by revs and load, its gears and turbo, its tyres by ground and by how
// they slide, the wind by speed, and what it runs into. It stands below the car, so that it can be switched
// off alone.
#pragma once

#include "engine/content/Content.h"
#include "engine/core/Component.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

class AudioClip;
class AudioSource;
class CarController;
struct AudioMixerGroup;

class CarSound final : public Component {
    MEMBERS_BY_NAME

public:
    static inline float wetness = 0; // of the roads, 0 to 1

    std::string engine;              // such as "boxer"; empty: what its papers suggest
    std::shared_ptr<AudioClip> horn; // none: an ordinary one
    std::vector<std::shared_ptr<AudioClip>> shifts, turboVents, kerbs, bumps, backfires; // variants
    std::vector<std::shared_ptr<AudioClip>> crashes; // light, heavy, wreck
    float aggressiveness = 0;                        // 0 to 1: louder where it pulls
    std::shared_ptr<AudioMixerGroup> engineMixer;    // none: its engine is heard as it is
    bool isEverywhere = false;                       // as loud wherever the camera is; asked when it starts
    float load = -1;                                 // 0 to 1 from outside; below 0: it follows the pedal

    void Backfire(); // unburnt petrol goes off in the exhaust

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    enum Loop {
        Idle,
        Pulls,
        Coasts,
        PullsHigh,
        CoastsHigh, // of the engine
        Gears,
        Turbo,
        Wind,
        Asphalt,
        Gravel,
        Wet,
        Squeal,
        Slide,
        LoopCount
    };

    AudioSource* AddSource(const std::string& name);
    void Read(Loop loop, const std::string& clip);
    bool IsEngineRead() const; // its loops begin together
    void AddLoop(Loop loop);
    void Play(Loop loop, float volume, float pitch);
    void PlayOnce(const std::vector<std::shared_ptr<AudioClip>>& variants, float volume);
    void HearEngine();
    void HearTurbo(float revsShare);
    void HearRoad();
    void PlayCrash(float speed);

    Ref<CarController> car;
    std::array<ContentRequest, LoopCount> reading; // none: this car has no such sound
    std::array<Ref<AudioSource>, LoopCount> loops;
    Ref<AudioSource> once; // for what has an end: its volume doesn't follow the speed
    float idleRevs = 800, middleRevs = 3000, highRevs = 5400; // at which the engine's loops turn
    float pulled = 0;
    float pressure = 0;   // of the turbo, 0 to 1
    float quietFor = 0;   // seconds until a kerb may be heard again
    double lastBlow = -1; // in game time
    float lastBlowSpeed = 0;
    bool wasChangingGear = false;
    size_t turn = 0; // of the variants
};
