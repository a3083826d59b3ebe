#include "world/DealershipOpenSign.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "player/FPSArms.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/SoundMix.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using Hearthforge::FPSArms;

KIND(DealershipOpenSign, Component)
{
    FIELD(Cubes);
    FIELD(SpinDuration);
    FIELD(Stagger);
    FIELD(MinTurns);
    FIELD(MaxTurns);
    FIELD(OvershootDegrees);
    FIELD(SlapDuration);
    FIELD(SlapMinTurns);
    FIELD(SlapMaxTurns);
    FIELD(SlapReach);
    FIELD(SlapWindup);
    FIELD(SlapSwing);
    FIELD(SpinAudio);
    FIELD(LandSound);
    FIELD(SlapSound);
    FIELD(SpinVolume);
    FIELD(SpinSoundSpeedPerCube);
}

static constexpr float OpenFace = 0, ClosedFace = 90;
static constexpr float LandTime = 0.75f; // of a spin: then the cube has landed and bounces

static float EitherWay()
{
    return Random::Shared().Below(2) == 0 ? 1.0f : -1.0f;
}

static void SetYaw(const Ref<SceneObject>& cube, float degrees)
{
    if (cube)
        cube->SetLocalRotation(Space::Yaw(degrees));
}

void DealershipOpenSign::Prepare()
{
    if (cubes.size() != Cubes.size())
        cubes.assign(Cubes.size(), {});
}

void DealershipOpenSign::OnStarted()
{
    if (!initialized)
        Show(ShowroomParkingSpots::instance && ShowroomParkingSpots::instance->DealershipOpen, false);
}

void DealershipOpenSign::Show(bool open, bool animate)
{
    if (Cubes.empty() || (initialized && showingOpen == open && !wordSpin))
        return;
    Prepare();
    showingOpen = open;
    initialized = true;
    wordSpin = animate && IsActiveAndEnabled();
    const float face = open ? OpenFace : ClosedFace;
    if (!wordSpin) {
        for (size_t i = 0; i < cubes.size(); ++i) {
            cubes[i] = {.angle = face};
            SetYaw(Cubes[i], face);
        }
        Sound(0);
        return;
    }
    float direction = EitherWay();
    for (size_t i = 0; i < cubes.size(); ++i) {
        StartSpin(i, face, direction, Random::Shared().WholeBetween(MinTurns, MaxTurns),
                  SpinDuration + Stagger * float(i) + Random::Shared().Between(-0.05f, 0.05f));
        direction = -direction; // neighbours turn against each other
    }
}

void DealershipOpenSign::StartSpin(size_t i, float face, float direction, int turns, float duration)
{
    Cube& cube = cubes[i];
    const float turned = cube.angle + float(turns) * direction * 360;
    const float ahead = (face - turned) * direction;
    const float rest = std::clamp(ahead - std::floor(ahead / 180) * 180, 0.0f, 180.0f);
    cube = {.from = cube.angle,
            .to = turned + rest * direction,
            .angle = cube.angle,
            .duration = duration,
            .elapsed = 0};
    if (SpinAudio && SpinAudio->clip && !SpinAudio->IsPlaying()) {
        SpinAudio->volume = 0;
        SpinAudio->Play();
        SpinAudio->SetTime(Random::Shared().Value() * SpinAudio->clip->Length());
    }
}

float DealershipOpenSign::Turn(size_t i, float frame)
{
    Cube& cube = cubes[i];
    const float before = cube.angle;
    cube.elapsed += frame;
    const float t = std::clamp(cube.elapsed / cube.duration, 0.0f, 1.0f);
    const float bounce = t < LandTime ? 0 : std::sin((t - LandTime) * 4 * std::numbers::pi_v<float>);
    const float slowing = 1 - (1 - t) * (1 - t) * (1 - t);
    cube.angle = cube.from + slowing * (cube.to - cube.from) +
                 bounce * (cube.to < cube.from ? -OvershootDegrees : OvershootDegrees);
    SetYaw(Cubes[i], cube.angle);
    if (t >= LandTime && !cube.landed) {
        cube.landed = true;
        if (Cubes[i])
            GameAudio::PlayAt(LandSound, Cubes[i]->Position());
    }
    if (t >= 1) {
        cube.elapsed = -1;
        cube.angle = cube.to;
    }
    return std::abs(cube.angle - before);
}

void DealershipOpenSign::OnFrame()
{
    const float frame = Clock::GameFrame();
    float turned = 0;
    int spinning = 0;
    for (size_t i = 0; i < cubes.size(); ++i)
        if (cubes[i].IsSpinning()) {
            turned += Turn(i, frame);
            ++spinning;
        }
    if (spinning == 0) {
        if (wordSpin)
            Sound(0);
        wordSpin = false;
        return;
    }
    Sound(frame > 0.0001f ? turned / frame / float(spinning) : 0);
}

void DealershipOpenSign::Sound(float speed)
{
    if (!SpinAudio)
        return;
    const float part = speed / SpinSoundSpeedPerCube;
    SpinAudio->pitch = std::clamp(part, 0.45f, 1.6f);
    SpinAudio->volume = std::clamp(part / 0.15f, 0.0f, 1.0f) * SpinVolume * GameAudio::Mix().sfx;
    if (std::ranges::none_of(cubes, &Cube::IsSpinning))
        SpinAudio->Stop();
}

// --- the slap ----------------------------------------------------------------------------------------------

void DealershipOpenSign::Slap()
{
    if (Cubes.empty() || !showingOpen || wordSpin || slapArms || !IsActiveAndEnabled())
        return;
    Prepare();
    FPSArms* arms = FPSArms::Instance.Get();
    const SceneObject* eyes = arms ? arms->cameraTransform.Get() : nullptr;
    if (!eyes)
        return Hit(size_t(Random::Shared().Below(int32_t(cubes.size()))), EitherWay());

    const size_t aimed = AimedCube(*eyes);
    const Vec3 toEyes = eyes->Position() - Cubes[aimed]->Position();
    const Vec3 right = eyes->Right();
    const float direction = toEyes.x * right.z - toEyes.z * right.x >= 0 ? 1.0f : -1.0f;
    if (!arms->Borrow())
        return Hit(aimed, direction);
    slapArms = arms;
    StartRoutine(SlapWithHand(aimed, direction));
}

size_t DealershipOpenSign::AimedCube(const SceneObject& eyes) const
{
    size_t aimed = 0;
    float nearest = -1;
    for (size_t i = 0; i < Cubes.size(); ++i) {
        if (!Cubes[i])
            continue;
        const Vec3 beside = glm::cross(eyes.Forward(), Cubes[i]->Position() - eyes.Position());
        const float away = glm::dot(beside, beside);
        if (nearest < 0 || away < nearest) {
            nearest = away;
            aimed = i;
        }
    }
    return aimed;
}

void DealershipOpenSign::Hit(size_t i, float direction)
{
    StartSpin(i, OpenFace, direction, Random::Shared().WholeBetween(SlapMinTurns, SlapMaxTurns),
              SlapDuration + Random::Shared().Between(-0.1f, 0.1f));
    if (Cubes[i])
        GameAudio::PlayAt(SlapSound, Cubes[i]->Position());
}

Routine DealershipOpenSign::SlapWithHand(size_t i, float direction)
{
    static constexpr Vec3 fingers{0, 0.45f, 1}, palm{-1, 0, 0.2f};
    FPSArms& arms = *slapArms;
    const Vec3 toCube = arms.cameraTransform->PointToLocal(Cubes[i]->Position());
    const float reach = std::clamp(glm::length(toCube) - 0.3f, 0.3f, SlapReach);
    const Vec3 contact = glm::normalize(toCube) * reach;
    co_await arms.MoveHand(contact + Vec3(0.28f, 0.04f, -0.12f), fingers, palm, 0.1f, SlapWindup);
    co_await arms.MoveHand(contact, fingers, palm, -0.15f, SlapSwing);
    Hit(i, direction);
    co_await arms.MoveHand(contact + Vec3(-0.18f, -0.03f, -0.03f), fingers, palm, -0.1f, 0.1f);
    co_await arms.MoveHand(arms.hiddenHandPos, fingers, palm, 0, 0.25f);
    ReleaseArms();
}

void DealershipOpenSign::ReleaseArms()
{
    if (slapArms)
        slapArms->Release();
    slapArms = {};
}

void DealershipOpenSign::OnDisabled()
{
    ReleaseArms();
}
