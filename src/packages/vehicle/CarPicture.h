// What one sees of a car, without what makes it one: for cars that somebody else moves.
#pragma once

#include "engine/core/Math.h"

#include <string_view>
#include <vector>

class SceneObject;
class Tint;
struct RollingWheels;

namespace CarPicture {

// Model, shade and wheels of a car's template; `height` is that of the object above the road.
void CopyInto(SceneObject& object, const SceneObject& car, RollingWheels& wheels, float height);

// Both are there when they are switched on: somebody at the wheel, and the light on the road ahead.
SceneObject* SeatDriver(SceneObject& object, const SceneObject& car, const SceneObject& person);
SceneObject* AddBeams(SceneObject& object, float length, float height);

// Both number plates, which are there when they are switched on.
std::vector<SceneObject*> AddPlates(SceneObject& object, const SceneObject& car, std::string_view number);

Tint* AddTint(SceneObject& object, const char* property, const Color& color);

}
