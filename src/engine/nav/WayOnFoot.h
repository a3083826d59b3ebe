// Where somebody who walks to a thing has to turn first, so that no arrow leads him into a wall.
#pragma once

#include "engine/core/Math.h"

#include <optional>

class SceneObject;

class WayOnFoot {
public:
    // None when he can go straight. May be asked each frame: it looks only now and then.
    const std::optional<Vec3>& FirstTurn(const Vec3& from, const Vec3& to, const SceneObject* thing);

private:
    std::optional<Vec3> turn;
    double nextLook = 0;
};
