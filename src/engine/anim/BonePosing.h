// Ways for code to pose bones on top of an animation. They are for late in the frame: every frame the
// animation sets the bones afresh, so nothing adds up.
#pragma once

#include "engine/core/Math.h"

#include <array>
#include <span>

class SceneObject;

namespace BonePosing {

// Bends an arm or a leg so that its end comes to `target`, or as near as it reaches, with the joint in the
// middle turned towards the direction `pole`. A weight below 1 goes that part of the way.
void Reach(SceneObject& upper, SceneObject& lower, SceneObject& end, const Vec3& target, const Vec3& pole,
           float weight);

// Closes a finger around a point: bends its three joints by so many degrees about a world direction, to the
// side on which the tip comes nearer to the point.
void Curl(const std::array<SceneObject*, 3>& joints, const Vec3& around, const Vec3& axis,
          const Vec3& degrees);

// Turns a row of bones, each by its share, by `weight` of the way from one direction to another.
void TurnTowards(std::span<SceneObject* const> bones, const Vec3& from, const Vec3& to, float weight);

}
