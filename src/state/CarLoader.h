// Makes cars from their models.
#pragma once

#include "engine/core/Math.h"

#include <string>

class SceneObject;

namespace CarLoader {

SceneObject* Instantiate(const std::string& key, const Vec3& position,
                         const Quat& rotation); // car12; or none

}
