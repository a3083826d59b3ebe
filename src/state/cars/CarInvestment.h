// The coins that the player has put into one of his cars since he bought it.
#pragma once

#include <cstdint>

class SceneObject;

namespace CarInvestment {

int32_t Of(const SceneObject* car);
int32_t CostOf(const SceneObject* car); // with what he paid for the car itself

}
