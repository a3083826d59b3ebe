// What one sees of a car, without what makes it one: for cars that somebody else moves.
#pragma once

class MeshRenderer;
class SceneObject;
struct RollingWheels;

namespace CarPicture {

// Model, shade and wheels of a car's template; `height` is that of the object above the road.
MeshRenderer* CopyInto(SceneObject& object, const SceneObject& car, RollingWheels& wheels, float height);

}
