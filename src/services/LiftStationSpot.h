// A lift of the repair garage. There are several; the panels act on the one whose mechanic the player spoke
// to.
#pragma once

#include "services/ServiceBay.h"

#include <vector>

class Animator;

namespace Hearthforge {

class MechanicController;

class LiftStationSpot final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    static Ref<LiftStationSpot> instance;
    static std::vector<Ref<LiftStationSpot>> all;

    Ref<Animator> LiftAnimation;
    int32_t UnlockLevel = 1;
    Ref<SceneObject> CarMechanic;
    Ref<SceneObject> LockedCanvas; // says so as long as it is locked
    Ref<SceneObject> CarSpot;
    Ref<SceneObject> CharacterExitSpot;
    Ref<SceneObject> TowTruckSpot;
    float liftSeconds = 3.5f; // for the way up, or down

    static LiftStationSpot* FirstFree();
    static LiftStationSpot* HudLift(); // whose job the display shows
    static LiftStationSpot* ForMechanic(const SceneObject* mechanic);
    MechanicController* Mechanic() const;
    void LiftUp();
    void LiftDown();
    void CheckStatus() override;

    Plan GetPlan() const override
    {
        return {.car = CarSpot, .owner = CharacterExitSpot, .truck = TowTruckSpot, .worker = CarMechanic};
    }

protected:
    void OnCreated() override;
    void OnDestroyed() override;
};

}
