// Water that shoots out of the tool in the player's hand: in an arc to where he looks, and there it splashes
// and is heard.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/ValueTypes.h"
#include "engine/physics/Physics.h"

#include <vector>

class AudioSource;
class ParticleEmitter;

namespace Hearthforge {

class WaterJet final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<ParticleEmitter>> water;  // flies along their up
    std::vector<Ref<ParticleEmitter>> splash; // where it hits
    Ref<ParticleEmitter> dirt;                // that it washes off a car: it runs from its sill
    Ref<AudioSource> onSheet, onGlass, onGround;
    float speed = 11; // metres a second

    SceneObject* HitCar() const; // none: it hits something else
    const Vec3& HitPoint() const { return hit.point; }
    void ShowDirt() { dirtySeconds = 0.3f; } // in each frame in which it washes some off

protected:
    void OnEnabled() override;
    void OnLateFrame() override;
    void OnDisabled() override { isHitting = false; }

private:
    Vec3 Start() const;
    Vec3 Aim(const Vec3& from) const;
    void Fly(const Vec3& from, const Vec3& velocity);
    void Splash() const;
    void RunDown();
    void Sound() const;

    Ref<SceneObject> eyes;
    RayHit hit;
    bool isHitting = false;
    float flight = 0; // seconds until it hits
    float dirtySeconds = 0;
};

}
