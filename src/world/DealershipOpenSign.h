// The sign whose cubes turn, one after another, between OPEN and CLOSED. The player can slap one.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Routine.h"

#include <memory>
#include <vector>

class AudioSource;
struct GameSound;
namespace Hearthforge {
class FPSArms;
}

class DealershipOpenSign final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<SceneObject>> Cubes; // in the order of the letters
    float SpinDuration = 1.6f;           // seconds
    float Stagger = 0.3f;                // longer for each cube
    int32_t MinTurns = 6, MaxTurns = 9;
    float OvershootDegrees = 14;
    float SlapDuration = 1.1f;
    int32_t SlapMinTurns = 2, SlapMaxTurns = 4;
    float SlapReach = 0.5f; // metres
    float SlapWindup = 0.18f, SlapSwing = 0.07f;
    Ref<AudioSource> SpinAudio;
    std::shared_ptr<GameSound> LandSound, SlapSound;
    float SpinVolume = 0.6f;
    float SpinSoundSpeedPerCube = 2250; // degrees a second at which it sounds as recorded

    void Show(bool open, bool animate);
    void Slap();

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    struct Cube {
        float from = 0, to = 0; // degrees; every half turn shows the same side
        float angle = 0;
        float duration = 0, elapsed = -1; // seconds; below 0 it rests
        bool landed = false;
        bool IsSpinning() const { return elapsed >= 0; }
    };

    void Prepare();
    void StartSpin(size_t i, float face, float direction, int turns, float duration);
    float Turn(size_t i, float frame); // by how much
    void Sound(float speed);
    void Hit(size_t i, float direction);
    size_t AimedCube(const SceneObject& eyes) const;
    Routine SlapWithHand(size_t i, float direction);
    void ReleaseArms();

    std::vector<Cube> cubes;
    bool wordSpin = false;
    bool showingOpen = false;
    bool initialized = false;
    Ref<Hearthforge::FPSArms> slapArms;
};
