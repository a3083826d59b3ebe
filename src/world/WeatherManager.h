// Lets it rain now and then.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Random.h"

class ParticleEmitter;

class WeatherManager final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<ParticleEmitter> rainParticleSystem;
    float weatherChangeInterval = 10; // s

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void Change();

    Random chance{0};
    float weatherChangeTimer = 0;
    bool isRaining = false;
};
