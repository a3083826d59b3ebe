// In the second economy a player comes back to where he left the game: on foot, or in his car.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>

class SessionStateV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static void Ensure(); // in the scene
    void Capture();
    static void ForgetPlace(); // another has been found for him
    static void HasArrived();  // where he paid to be: at once, for the game may crash

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnAppPaused() override { Capture(); }
    void OnFocusLost() override { Capture(); }
    void OnAppQuitting() override { Capture(); }

private:
    Routine Restore();
    Routine BackInCar(std::string carId);
    static void BackOnFoot();

    bool restored = false;
    double nextSave = 0; // in unscaled time
};
