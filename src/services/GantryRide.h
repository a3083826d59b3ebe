// Rolls the automatic wash's gantry over the car and back, twice: it soaps, scrubs, rinses and dries it.
//
// Where it is follows from how far the wash is, so that a longer one plays the same more slowly.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

namespace Hearthforge {

class CarWashGantryFX;

class GantryRide final : public Component {
    MEMBERS_BY_NAME

public:
    Vec3 reach{0};                        // from where it rests to the other end of its rails
    std::vector<Ref<SceneObject>> passes; // what it brings along on each: lamp, water, sound

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    void Begin(size_t newPass);
    void WorkOn(SceneObject& car) const;

    static constexpr size_t Rests = 4;
    size_t pass = Rests;
    Vec3 home{0};
};

}
