// Looks after all cars every two seconds, and puts those of the player's right that he can't reach any more.
// What leaves the world is fetched back for him, or taken away.
//
// A car has to look wrong twice in a row: it may just be landing, or on its way somewhere.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class CarSafetyWatchdog final : public Component {
    MEMBERS_BY_NAME

protected:
    void OnStarted() override;
    void OnAppPaused() override { KeepDrivenCar(); }
    void OnAppQuitting() override { KeepDrivenCar(); }

private:
    static void KeepDrivenCar();
    Routine Watch();
    Routine WatchDriver();
    void CheckCar(SceneObject& car);

    std::vector<Ref<SceneObject>> suspicious; // looked wrong the last time
};
