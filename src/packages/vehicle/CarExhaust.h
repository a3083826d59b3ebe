// The end of a car's exhaust: a little smoke by what the engine does, and flames that bang where the driver
// wants them.
#pragma once

#include "engine/core/Component.h"

class CarController;
class CarSound;
class ParticleEmitter;

class CarExhaust final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<ParticleEmitter> smoke;
    Ref<ParticleEmitter> flames;

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    Ref<CarController> car;
    Ref<CarSound> sound;
    bool wasOnThrottle = false;
};
