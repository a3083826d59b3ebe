// The brushes, jets and foam of the automatic wash's gantry.
//
// While its animator is on, a wash runs: two upright brushes close in on the car, water falls from the top,
// and foam flies where a brush scrubs. It only shows what the wash does.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <array>

class Animator;
class ParticleEmitter;
struct CarExtent;
struct GantryAxes;

namespace Hearthforge {

class CarWashGantryFX final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> leftPivot, rightPivot; // of the brushes; found by name unless the scene says
    float brushRadius = 0.42f;              // metres, like all lengths here
    float press = 0.04f;                    // by which a brush gives way
    float speed = 1.5f;                     // metres a second
    float jetSpacing = 0.42f;               // from the middle
    float jetDrop = 0.3f;                   // below the top
    float jetTilt = 10;                     // degrees, inwards

    // What this pass of the gantry is for.
    bool scrubs = true;
    bool rinses = true;

    GantryAxes Axes() const;

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    void BuildJets();
    void BuildFoam();
    void SetJets(bool on);
    void Slide(SceneObject& pivot, const Vec3& goal) const;
    void Foam(ParticleEmitter& ps, const SceneObject& pivot, const Vec3& goal, const Vec3& inward,
              const Vec3& along, const CarExtent* scrubbed) const;

    Ref<Animator> animator;
    Vec3 restLeft{0}, restRight{0};
    std::array<Ref<SceneObject>, 2> jets; // left and right, like the foam
    std::array<Ref<ParticleEmitter>, 2> foam;
    bool jetsOn = false;
};

}
