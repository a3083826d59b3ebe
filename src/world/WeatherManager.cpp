#include "world/WeatherManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleEmitter.h"

KIND(WeatherManager, Component)
{
    FIELD(rainParticleSystem);
    FIELD(weatherChangeInterval);
}

void WeatherManager::OnStarted()
{
    chance = Random(uint64_t(Clock::UtcTicks()));
    Change();
}

void WeatherManager::OnFrame()
{
    weatherChangeTimer -= Clock::GameFrame();
    if (weatherChangeTimer <= 0)
        Change();
}

void WeatherManager::Change()
{
    weatherChangeTimer = weatherChangeInterval;
    isRaining = chance.Below(5) == 0;
}

// It falls round the eyes, as long as they aren't under a roof.
void WeatherManager::OnLateFrame()
{
    const Camera* eyes = Camera::Main();
    if (!rainParticleSystem || !eyes)
        return;
    const Vec3 place = eyes->Object().Position();
    RayHit roof;
    const bool falls = isRaining && !Physics::Ray(place, Space::Up, 12, roof);
    if (falls) {
        SceneObject& drops = rainParticleSystem->Object();
        drops.SetPosition(place + Space::Up * 9.0f);
    }
    if (falls != rainParticleSystem->IsPlaying())
        falls ? rainParticleSystem->Play() : rainParticleSystem->Stop();
}
