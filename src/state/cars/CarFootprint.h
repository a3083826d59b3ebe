// How much room a car takes, in its own space.
#pragma once

#include "engine/core/Bounds.h"

#include <optional>

class Collider;
class SceneObject;

namespace CarFootprint {

inline const Bounds Default = Bounds::Around(Vec3(0), {1, 0.75f, 2.25f}); // without a solid collider

Bounds GetLocalBounds(const SceneObject& car);
float RestHeight(const SceneObject& car); // of its origin above what its wheels stand on
std::optional<Bounds> TryGetColliderLocalBounds(const Collider& collider); // in the collider's space

}
