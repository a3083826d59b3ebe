// The hose between the wash bay's machine and its pump.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class Collider;

namespace Hearthforge {

class WashHose final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> anchor;          // where it leaves the machine
    std::vector<Ref<Collider>> sides; // walls that the pump must not pass

    // As much of a step as the hose lets somebody go who holds the pump.
    static Vec3 Tether(const Vec3& move);
};

}
