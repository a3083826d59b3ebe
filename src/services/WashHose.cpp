#include "services/WashHose.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"

KIND(Hearthforge::WashHose, Component)
{
    FIELD(anchor);
    FIELD(sides);
}

namespace Hearthforge {

Vec3 WashHose::Tether(const Vec3& move)
{
    return move; // nobody holds the pump
}

}
