// Whoever arrives by bus or taxi looks at something worth seeing there.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>
#include <string>

namespace TeleportFacing {

struct Sight {
    Vec3 point;
    std::string name;
};

void Face(const Vec3& from, const SceneObject* fallback, const SceneObject* explicitTarget);
std::optional<Sight> TryNearest(const Vec3& from); // a building of the player goes before all else

}
