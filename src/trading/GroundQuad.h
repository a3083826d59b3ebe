// Four-cornered pieces of ground, seen from above, and how much two of them have in common.
#pragma once

#include "engine/core/Bounds.h"

#include <array>
#include <span>

class SceneObject;

using GroundQuad = std::array<Vec2, 4>; // x and z of its corners, one after another

inline Vec2 ToXZ(const Vec3& point)
{
    return {point.x, point.z};
}

GroundQuad CornersXZ(const SceneObject& object, const Bounds& local); // of a box in its space

float SignedArea(std::span<const Vec2> polygon); // below 0 for corners in clockwise order
float IntersectionArea(const GroundQuad& subject, const GroundQuad& clip);
