#include "services/WashHose.h"

#include "engine/core/Members.h"

KIND(Hearthforge::WashHose, Component) {}

namespace Hearthforge {

Vec3 WashHose::Tether(const Vec3& move)
{
    return move; // nobody holds the pump
}

}
