// Where the player stands while a panel tells about a car: from there the whole car is in the picture, and
// whoever he talks to beside it.
#pragma once

#include "engine/core/Math.h"

class SceneObject;

namespace DealView {

void ShowWith(const SceneObject& person, const SceneObject& car);
void Show(const SceneObject& car);

// Left of a plate that covers the right of the picture. A car that he can't see from here is shown all the
// same: CameraScript::ComeBack ends that.
void ShowBesidePlate(const SceneObject& car);

// Somebody who stands there would hide what the player looks at in a talk or a menu about a car.
bool IsInTheWay(const Vec3& feet);

}
