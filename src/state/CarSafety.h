// Whether a car stands where the player can reach it, and putting it there.
#pragma once

class SceneObject;

namespace CarSafety {

bool IsSafeToSave(const SceneObject& car); // upright, and on the ground
bool TryPutOnGroundHere(SceneObject& car); // false: there is none below it

}
