// Switches a car's machinery off while it is parked, and on again when it is driven or pushed.
//
// Parked is a car that code holds in place and that nobody drives: a still body and a controller that is off.
// Only what parking has switched off comes on again.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Body;
class CarController;
class ParticleEmitter;
class WheelCollider;

class CarParkedMode final : public Component {
    MEMBERS_BY_NAME

public:
    bool IsParked() const { return parked; }
    // At once. In the middle of a slow frame its wheels would come back too late to carry it.
    void Refresh();

protected:
    void OnCreated() override;
    void OnFrame() override { Refresh(); }
    void OnPhysicsStep() override { Refresh(); }

private:
    void Park();
    void Unpark();
    void Disable(Component* component);

    bool parked = false;
    std::vector<Ref<Component>> disabledBehaviours;
    std::vector<Ref<WheelCollider>> disabledWheels;
    std::vector<Ref<ParticleEmitter>> pausedParticles;
    Ref<Body> body;
    Ref<CarController> controller;
};
