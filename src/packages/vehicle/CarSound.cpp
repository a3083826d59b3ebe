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
#include <span>

KIND(CarSound, Component)
{
    FIELD(engine);
    FIELD(horn);
    FIELD(shifts);
    FIELD(turboVents);
    FIELD(kerbs);
    FIELD(bumps);
    FIELD(backfires);
    FIELD(crashes);
    FIELD(aggressiveness);
}

namespace {

struct EngineVoice {
    const char* name;
    float idle, middle, high; // revs a minute at which its loops turn, as in art/sounds/engines.py
};

constexpr EngineVoice Voices[] = {
    {"family", 800, 3000, 5400}, {"twin", 950, 2600, 4600},   {"small", 850, 3000, 5200},
    {"old", 800, 2800, 4800},    {"diesel", 800, 2400, 4000}, {"boxer", 800, 2900, 5200},
    {"six", 750, 3400, 6000},    {"eight", 700, 2800, 5000},  {"super", 1000, 4800, 7800},
};

const char* Suggested(const CarFigures& figures, const Powertrain& train)
{
    if (figures.power > 280 && train.maxRevs > 7300)
        return "super";
    if (figures.torque > 300)
        return "eight";
    if (train.maxRevs < 4700)
        return "diesel";
    if (figures.power > 115)
        return "six";
    return figures.power > 60 ? "family" : figures.power > 25 ? "small" : "twin";
}

constexpr float Unheard = 0.005f; // of full volume

constexpr const char* RoadClips[] = {"gear-whine",   "turbo",     "wind",         "tyres-asphalt",
                                     "tyres-gravel", "tyres-wet", "tyres-squeal", "tyres-slide"};

// How far `revs` are on the way from one loop to the next, as ears count it.
float Between(float revs, float from, float to)
{
    return std::clamp(std::log(std::max(revs, 1.0f) / from) / std::log(to / from), 0.0f, 1.0f);
}

}

void CarSound::OnStarted()
{
    car = Object().GetAbove<CarController>();
    const CarFigures* figures = car ? car->Get<CarFigures>() : nullptr;
    if (!figures)
        return;
    car->onCrashed.Add(this, [this](float speed) { PlayCrash(speed); });
    if (car->Train().isElectric) {
        middleRevs = 6000;
        Read(Pulls, "engine-electric-pulls");
    } else {
        const std::string wanted = engine.empty() ? Suggested(*figures, car->Train()) : engine;
        const auto* found = std::ranges::find(Voices, wanted, &EngineVoice::name);
        const EngineVoice& voice = found != std::end(Voices) ? *found : Voices[0];
        idleRevs = voice.idle;
        middleRevs = voice.middle;
        highRevs = voice.high;
        const std::string name = std::string("engine-") + voice.name;
        Read(Idle, name + "-idle");
        Read(Pulls, name + "-pulls");
        Read(Coasts, name + "-coasts");
        Read(PullsHigh, name + "-pulls-high");
        Read(CoastsHigh, name + "-coasts-high");
    }
    for (size_t i = 0; i < std::size(RoadClips); ++i)
        Read(Loop(Gears + i), RoadClips[i]);
    once = AddSource("once");
}

// In the background: whoever gets in or speeds up waits for no sound.
void CarSound::Read(Loop loop, const std::string& clip)
{
    reading[loop] = Content::Request<AudioClip>("sound " + clip);
}

bool CarSound::IsEngineRead() const
{
    return std::ranges::all_of(std::span(reading).first(Gears),
                               [](const ContentRequest& each) { return !each.IsValid() || each.IsDone(); });
}

AudioSource* CarSound::AddSource(const std::string& name)
{
    SceneObject* object = SceneObject::Create(name, &Object());
    auto* source = object->Add<AudioSource>();
    source->isPositional = !isEverywhere;
    source->minDistance = 4;
    source->maxDistance = 70;
    return source;
}

void CarSound::AddLoop(Loop loop)
{
    const std::shared_ptr<AudioClip> clip = reading[loop].Get<AudioClip>();
    if (!clip)
        return;
    loops[loop] = AddSource(clip->Name());
    loops[loop]->clip = clip;
    loops[loop]->isLooping = true;
}

// Loops begin together and turn on unheard: so the engine's stay in step with each other, and one fades into
// the next as one engine.
void CarSound::Play(Loop loop, float volume, float pitch)
{
    if (!loops[loop] && (loop < Gears || volume >= Unheard))
        AddLoop(loop);
    AudioSource* source = loops[loop].Get();
    if (!source)
        return;
    if (loop < Gears)
        source->mixer = engineMixer;
    source->volume = volume < Unheard ? 0 : volume;
    source->pitch = std::max(pitch, 0.1f);
    if (!source->IsPlaying())
        source->Play();
}

void CarSound::PlayOnce(const std::vector<std::shared_ptr<AudioClip>>& variants, float volume)
{
    if (once && !variants.empty())
        once->PlayOneShot(variants[++turn % variants.size()], volume);
}

void CarSound::OnFrame()
{
    if (!car)
        return;
    if (IsEngineRead())
        HearEngine();
    HearRoad();
}

void CarSound::HearEngine()
{
    const float wanted = load >= 0 ? load : car->Throttle();
    pulled = Space::MoveTowards(pulled, wanted, 6 * Clock::GameFrame());
    const float revs = car->EngineRPM();
    const float height = std::clamp(revs / car->maxEngineRPM, 0.0f, 1.0f);
    const float loud = car->IsActiveAndEnabled() && revs > 100 ? 0.35f + 0.5f * height : 0;
    if (car->Train().isElectric) {
        Play(Pulls, loud * std::sqrt(height) * (0.5f + 0.5f * pulled), revs / middleRevs);
        return;
    }
    const float up = Between(revs, idleRevs, middleRevs), further = Between(revs, middleRevs, highRevs);
    const float idle = std::pow(1 - up, 0.7f), high = std::pow(further, 0.7f);
    const float middle = std::pow(up, 0.7f) * std::pow(1 - further, 0.7f);
    const float pulling = std::sqrt(0.1f + 0.9f * pulled) * (1 + 0.4f * aggressiveness);
    const float coasting = std::sqrt(1 - pulled);
    // The sound card has a clock of its own: a loop that it doesn't play at all would come back out of step.
    const auto play = [&](Loop loop, float share, float recordedRevs) {
        Play(loop, loud > 0 ? std::max(loud * share, Unheard) : 0, revs / recordedRevs);
    };
    play(Idle, idle * (1 + 0.5f * pulled), idleRevs);
    play(Pulls, middle * pulling, middleRevs);
    play(Coasts, middle * coasting, middleRevs);
    play(PullsHigh, high * pulling, highRevs);
    play(CoastsHigh, high * coasting, highRevs);
    HearTurbo(height);

    const bool isChanging = car->gearbox.IsChanging();
    if (isChanging && !wasChangingGear)
        PlayOnce(shifts, 0.35f + 0.4f * aggressiveness);
    wasChangingGear = isChanging;
}

void CarSound::HearTurbo(float revsShare)
{
    if (!car->hasTurbo)
        return;
    pressure = Space::MoveTowards(pressure, pulled * revsShare, 1.4f * Clock::GameFrame());
    if (pressure > 0.35f && pulled < 0.15f) {
        PlayOnce(turboVents, pressure);
        pressure = 0;
    }
    Play(Turbo, pressure, 0.55f + 0.7f * pressure);
}

void CarSound::HearRoad()
{
    float sliding = 0, loose = 0, touching = 0, blow = 0;
    for (const Ref<CarWheel> wheel : car->Wheels()) {
        const WheelCollider& tyre = wheel->Collider();
        if (!tyre.IsOnGround())
            continue;
        ++touching;
        loose += tyre.IsOnLooseGround() ? 1.0f : 0.0f;
        sliding = std::max(sliding, glm::length(Vec2(tyre.SidewaysSlip(), tyre.ForwardSlip())));
        blow = std::max(blow, tyre.CarriedLoad() / tyre.load);
    }
    loose /= std::max(touching, 1.0f);
    const float speed = std::abs(car->Speed());
    const float rolls = touching > 0 ? 0.65f * std::clamp(speed / 130, 0.0f, 1.0f) : 0;
    const float pitch = 0.75f + speed / 320;
    Play(Asphalt, rolls * std::sqrt((1 - loose) * (1 - 0.7f * wetness)), pitch);
    Play(Wet, rolls * std::sqrt((1 - loose) * wetness), pitch);
    Play(Gravel, touching > 0 ? std::sqrt(loose) * std::clamp(speed / 50, 0.0f, 0.9f) : 0, pitch);

    const float slides =
        std::clamp((sliding - 0.13f) * 2.2f, 0.0f, 0.7f) * std::clamp(speed / 20, 0.0f, 1.0f);
    const float dry = (1 - loose) * (1 - wetness);
    Play(Squeal, slides * std::sqrt(dry), 0.85f + 0.3f * std::min(sliding, 1.0f));
    Play(Slide, slides * std::sqrt(1 - dry), 0.8f + speed / 200);
    Play(Wind, 0.8f * std::pow(std::clamp(speed / 190, 0.0f, 1.2f), 1.4f), 0.8f + speed / 600);
    const bool isBackwards = car->gearbox.direction < 0;
    Play(Gears, isBackwards ? std::clamp(speed / 12, 0.0f, 0.8f) : 0.25f * aggressiveness * rolls,
         isBackwards ? 0.3f + speed / 30 : 0.4f + speed / 110);

    quietFor -= Clock::GameFrame();
    if (blow > 3 && quietFor <= 0 && speed > 5) {
        PlayOnce(kerbs, std::min((blow - 1.5f) / 5, 1.0f));
        quietFor = 0.18f;
    }
}

void CarSound::OnDisabled()
{
    for (const Ref<AudioSource> source : loops)
        if (source)
            source->Stop();
    if (once)
        once->Stop();
}

void CarSound::Backfire()
{
    PlayOnce(backfires, 0.8f);
}

void CarSound::PlayCrash(float speed)
{
    constexpr float Felt = 1.5f, Dents = 3.5f, Heavier[]{7, 13}; // m/s
    constexpr double Blow = 0.1;                                 // seconds in which parts of it hit more
    const bool isSameBlow = Clock::GameTime() < lastBlow + Blow && speed <= lastBlowSpeed;
    if (!once || speed < Felt || isSameBlow)
        return;
    lastBlow = Clock::GameTime();
    lastBlowSpeed = speed;
    if (speed < Dents)
        return PlayOnce(bumps, 0.4f + speed / 6);
    const auto weight = size_t(std::ranges::count_if(Heavier, [speed](float from) { return speed >= from; }));
    if (weight < crashes.size())
        once->PlayOneShot(crashes[weight], std::min(speed / 10, 1.0f));
}
