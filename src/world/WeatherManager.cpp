#include "world/WeatherManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/EffectVolume.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/ShaderValues.h"
#include "packages/sky/DaySky.h"
#include "packages/vehicle/CarSound.h"
#include "state/Progress.h"

#include <algorithm>
#include <limits>

KIND(WeatherManager, Component)
{
    FIELD(rainParticleSystem);
    FIELD(weatherChangeInterval);
}

static const PropertyId weather("_Weather"); // x: how wet what lies open is, y: how hard it rains

static const KeywordSet isWet = Keyword("WET"); // dry pictures don't pay for the rain's code

static constexpr float CloudSeconds = 5, WetSeconds = 8, DrySeconds = 90;

static float Towards(float value, bool isOn, float step)
{
    return std::clamp(value + (isOn ? step : -step), 0.0f, 1.0f);
}

Ref<WeatherManager> WeatherManager::Instance;

void WeatherManager::OnStarted()
{
    Instance = this;
    chance = Random(uint64_t(Clock::UtcTicks()));
    Change();
}

void WeatherManager::OnFrame()
{
    weatherChangeTimer -= Clock::GameFrame();
    if (weatherChangeTimer <= 0)
        Change();
    ShowInTown();
}

float WeatherManager::Gloom()
{
    return Instance ? Space::SmoothStep(Instance->clouds) : 0;
}

void WeatherManager::SetRain(bool isOn)
{
    isRaining = isOn;
    clouds = wetness = isOn ? 1.0f : 0.0f;
    weatherChangeTimer = std::numeric_limits<float>::max();
}

void WeatherManager::OnDestroyed()
{
    ShaderGlobals::SetVector(weather, Vec4(0)); // the next scene is dry
    CarSound::wetness = 0;
    ShaderGlobals::SetKeyword(isWet, false);
}

// Clouds come before the ground is wet, and go long before it is dry.
void WeatherManager::ShowInTown()
{
    const float seconds = Clock::GameFrame();
    clouds = Towards(clouds, isRaining, seconds / CloudSeconds);
    wetness = Towards(wetness, isRaining, seconds / (isRaining ? WetSeconds : DrySeconds));
    ShaderGlobals::SetVector(weather, {wetness, clouds, 0, 0});
    ShaderGlobals::SetKeyword(isWet, wetness > 0);
    CarSound::wetness = wetness;
    if (const Ref<DaySky> sky = Find::First<DaySky>())
        sky->overcast = Space::SmoothStep(clouds);
    if (EffectVolume* air = Get<EffectVolume>())
        air->weight = Space::SmoothStep(clouds);
}

void WeatherManager::Change()
{
    weatherChangeTimer = weatherChangeInterval;
    const bool isFirstDay = Progress::Day.Get() == 0; // when a newcomer sees the town for the first time
    isRaining = !isFirstDay && chance.Below(5) == 0;
}

bool WeatherManager::IsUnderRoof(const Vec3& place)
{
    RayHit roof;
    return Physics::Ray(place, Space::Up, 12, roof);
}

// It falls round the eyes, as long as they aren't under a roof.
void WeatherManager::OnLateFrame()
{
    const Camera* eyes = Camera::Main();
    if (!rainParticleSystem || !eyes)
        return;
    const Vec3 place = eyes->Object().Position();
    const bool falls = isRaining && !IsUnderRoof(place);
    if (falls) {
        SceneObject& drops = rainParticleSystem->Object();
        drops.SetPosition(place + Space::Up * 9.0f);
    }
    if (falls != rainParticleSystem->IsPlaying())
        falls ? rainParticleSystem->Play() : rainParticleSystem->Stop();
}
