// Where a line meets the sheet and glass of a car: its solid shape is only boxes.
#pragma once

#include "engine/core/Math.h"

#include <optional>

class SceneObject;

namespace Hearthforge::CarSkin {

struct Hit {
    Vec3 point;
    Vec3 normal;
};

std::optional<Hit> FirstOn(const SceneObject& car, const Vec3& from, const Vec3& to);

}
