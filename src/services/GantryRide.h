// Rolls the automatic wash's gantry over the car and back, twice: it soaps, scrubs, rinses and dries it.
//
// Where it is follows from how far the wash is, so that a longer one plays the same more slowly.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class ParticleEmitter;

namespace Hearthforge {

class GantryRide final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 reach{0};                        // from where it rests to the other end of its rails
    std::vector<Ref<SceneObject>> passes; // what it brings along on each: lamp, water, sound
    Ref<SceneObject> roofArms;            // carry the brush that lies across the tunnel
    Ref<SceneObject> drops;               // that the air drives over the car

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void RollTo(const Vec3& goal) const;
    void Begin(size_t newPass);
    void Spray(bool isOverCar) const;
    void LowerRoofBrush(const SceneObject* car) const;
    void PlaceDrops(const SceneObject& car) const;
    void Treat(SceneObject& car, const Vec3& middle) const;

    static constexpr size_t Rests = 4;
    size_t pass = Rests;
    std::vector<Ref<ParticleEmitter>> spray; // of this pass
    Vec3 home{0};
    float roofRest = 0;
};

}
