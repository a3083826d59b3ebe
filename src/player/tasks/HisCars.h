// Which of the player's cars stand at home, in town or beside him, which are to be put on sale, and which
// can't drive: his next step hangs on that.
#pragma once

#include <functional>
#include <vector>

class SceneObject;

namespace Hearthforge {

class TimedJob;

namespace HisCars {

using Cars = std::vector<SceneObject*>;

Cars All();
Cars AtHome(); // in his yard
Cars InTown(); // everywhere else
Cars Unsold(); // at home, and ready to be put on sale
Cars Only(Cars cars, const std::function<bool(const SceneObject* car)>& isMeant);

inline constexpr float InSight = 60;    // m
float Away(const SceneObject* place);   // m, from him or from the car that he drives or pulls
SceneObject* Nearest(const Cars& cars); // null: there are none
SceneObject* Beside(const Cars& cars);  // the nearest in sight with which he can do something

bool IsWreck(const SceneObject* car);          // it can't drive until it is repaired
bool CanDrive(const SceneObject* car);         // no wreck, and nothing holds it where it stands
bool IsEmpty(const SceneObject* car);          // its tank: it can only be towed to the pump
const TimedJob* JobOn(const SceneObject* car); // what somebody does to it; null: nothing

}

}
