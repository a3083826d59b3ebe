// Looks after the player's cars every two seconds, and puts those right that he can't reach any more.
//
// A car has to look wrong twice in a row: it may just be landing, or on its way somewhere.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class CarSafetyWatchdog final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;

private:
    Routine Watch();
    void CheckCars();
    void CheckCar(SceneObject& car);

    std::vector<Ref<SceneObject>> suspicious; // looked wrong the last time
};
