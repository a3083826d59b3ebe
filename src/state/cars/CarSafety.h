// Whether a car stands where the player can reach it, and putting it there.
#pragma once

#include "engine/core/Bounds.h"

#include <optional>
#include <string_view>

class SceneObject;

namespace CarSafety {

Bounds MapBounds(); // of the active scene, from what stood there when it was first asked for
bool IsInsideMap(const Vec3& position); // however high
bool IsBelowAllGround(const Vec3& position);
bool IsUpright(const SceneObject& car, float maxTilt); // degrees

float RestHeight(const SceneObject& car); // of its origin above its lowest point
Vec3 Bottom(const SceneObject& car, const Vec3& rootPosition);
std::optional<float> TryFindGround(const Vec3& bottom, float maxDrop); // its height

bool IsSafeToSave(const SceneObject& car);
std::optional<Vec3> TryGetGroundedPosition(const SceneObject& car, const Vec3& savedPosition);
bool TryPutOnGroundHere(SceneObject& car); // false: there is none below it

// On a spot that lies on the ground, and turned like it.
void SetDown(SceneObject& car, const SceneObject& spot, const Vec3& beside = Vec3(0));

void Report(std::string_view reason, const SceneObject* car); // that a car had to be recovered

}
