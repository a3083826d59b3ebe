// Streaks of wind beside the race's camera, the more the faster the player goes.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class ParticleEmitter;

class Kelt_WindEffect final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<ParticleEmitter> windEffect;
    Vec3 offsetToCam{0};
    float minEmission = 10, maxEmission = 50; // particles a second
    float topSpeedReference = 200;            // km/h

protected:
    void OnStarted() override;
    void OnFrame() override;
};
