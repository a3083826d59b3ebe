// Where the player stands while a panel tells about a car: from there the whole car is in the picture, and
// whoever he talks to beside it.
#pragma once

class SceneObject;

namespace DealView {

void ShowWith(const SceneObject& person, const SceneObject& car);
void Show(const SceneObject& car);

}
