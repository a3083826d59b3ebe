// How strong a car's engine and brakes are: the one place that decides it, from the car's papers, its tuning,
// the driver's skill and the tank.
#pragma once

class SceneObject;

namespace EngineTuning {

void Apply(SceneObject& car); // after a change of any of these

}
