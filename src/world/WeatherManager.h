// Lets it rain now and then.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/core/Random.h"

class ParticleEmitter;

class WeatherManager final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<ParticleEmitter> rainParticleSystem;
    float weatherChangeInterval = 10; // s

    static bool IsRaining() { return Instance && Instance->isRaining; }
    static bool IsUnderRoof(const Vec3& place);
    static float Gloom();    // 0: clear, 1: so dark that lamps burn by day
    void SetRain(bool isOn); // at once, and until further notice

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    void Change();
    void ShowInTown();

    static Ref<WeatherManager> Instance;

    Random chance{0};
    float weatherChangeTimer = 0;
    bool isRaining = false;
    float clouds = 0, wetness = 0; // 0 to 1
};
