// The player is taken to a car that he has found in a list: for coins, or for an advert.
#pragma once

#include "state/Till.h"

class SceneObject;

namespace CarVisit {

void Offer(SceneObject& popup, int32_t carId);
void Pay(const Hearthforge::Till::Give& go);
void Go(const SceneObject& place, const SceneObject* lookAt); // none: he looks where the place does
void GoToOwn(const SceneObject& car);

}
