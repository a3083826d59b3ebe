// The hose between the wash bay's machine and its pump.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace Hearthforge {

class WashHose final : public Component {
    MEMBERS_BY_NAME

public:
    // As much of a step as the hose lets somebody go who holds the pump.
    static Vec3 Tether(const Vec3& move);
};

}
