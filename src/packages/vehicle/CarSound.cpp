#include "packages/vehicle/CarSound.h"

#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/WheelCollider.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarFigures.h"
#include "packages/vehicle/CarWheel.h"

#include <algorithm>
#include <cmath>

KIND(CarSound, Component)
{
    FIELD(aggressiveness);
}

namespace {

struct EngineVoice {
    const char* name;
    float revs; // a minute, at which its loops turn
};

EngineVoice VoiceOf(const CarFigures& figures, const Powertrain& train)
{
    if (train.isElectric)
        return {"electric", 6000};
    if (figures.power > 330)
        return train.maxRevs > 6500 ? EngineVoice{"super", 4800} : EngineVoice{"eight", 2800};
    if (train.maxRevs < 4700)
        return figures.power > 120 ? EngineVoice{"eight", 2800} : EngineVoice{"diesel", 2400};
    if (figures.power > 130)
        return {"six", 3400};
    return figures.power > 60 ? EngineVoice{"family", 3000} : EngineVoice{"small", 3000};
}

}

void CarSound::OnStarted()
{
    car = Object().GetAbove<CarController>();
    const CarFigures* figures = car ? car->Get<CarFigures>() : nullptr;
    if (!figures)
        return;
    car->onCrashed.Add(this, [this](float speed) { PlayCrash(speed); });
    const EngineVoice voice = VoiceOf(*figures, car->Train());
    recordedRevs = voice.revs;
    const std::string name = std::string("engine-") + voice.name;
    pulling = AddLoop((name + "-pulls").c_str());
    if (!car->Train().isElectric)
        coasting = AddLoop((name + "-coasts").c_str());
    squeal = AddLoop("tyres-squeal");
    rumble = AddLoop("car-rumble");
}

AudioSource* CarSound::AddLoop(const char* clip)
{
    SceneObject* object = SceneObject::Create(clip, &Object());
    auto* source = object->Add<AudioSource>();
    source->clip = Content::Load<AudioClip>(clip);
    source->isLooping = true;
    source->isPositional = !isEverywhere;
    source->minDistance = 4;
    source->maxDistance = 70;
    return source;
}

void CarSound::Play(Ref<AudioSource> source, float volume, float pitch)
{
    if (!source)
        return;
    source->volume = volume;
    source->pitch = pitch;
    if (volume < 0.01f)
        source->Stop();
    else if (!source->IsPlaying())
        source->Play();
}

void CarSound::OnFrame()
{
    if (!car)
        return;
    const float wanted = load >= 0 ? load : car->Throttle();
    pulled = Space::MoveTowards(pulled, wanted, 6 * Clock::GameFrame());
    const float revs = car->EngineRPM();
    const float height = std::clamp(revs / car->maxEngineRPM, 0.0f, 1.0f);
    const float loud = car->IsActiveAndEnabled() && revs > 100 ? 0.35f + 0.5f * height : 0;
    const float pitch = std::max(revs / recordedRevs, 0.1f);
    const float share = car->Train().isElectric ? height : 0.25f + 0.75f * pulled;
    Play(pulling, loud * std::sqrt(share) * (1 + 0.4f * aggressiveness), pitch);
    Play(coasting, loud * std::sqrt(1 - pulled), pitch);
    for (const Ref<AudioSource> engine : {pulling, coasting})
        if (engine)
            engine->mixer = engineMixer;

    float sliding = 0;
    for (const Ref<CarWheel> wheel : car->Wheels()) {
        const WheelCollider& tyre = wheel->Collider();
        if (tyre.IsOnGround())
            sliding = std::max(sliding, glm::length(Vec2(tyre.SidewaysSlip(), tyre.ForwardSlip())));
    }
    const float speed = std::abs(car->Speed());
    const float isMoving = std::clamp(speed / 20, 0.0f, 1.0f);
    Play(squeal, std::clamp((sliding - 0.13f) * 2.2f, 0.0f, 0.7f) * isMoving,
         0.85f + 0.3f * std::min(sliding, 1.0f));
    Play(rumble, std::clamp(speed / 160, 0.0f, 1.0f) * 0.7f, 0.7f + speed / 250);
}

void CarSound::OnDisabled()
{
    for (const Ref<AudioSource> source : {pulling, coasting, squeal, rumble})
        if (source)
            source->Stop();
}

void CarSound::PlayCrash(float hard)
{
    if (!rumble || hard < 1.5f)
        return;
    const int variant = 1 + int(hard * 100) % 3;
    rumble->PlayOneShot(Content::Load<AudioClip>("crash" + std::to_string(variant)),
                        std::min(hard / 12, 1.0f));
}
