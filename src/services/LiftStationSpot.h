// A lift of the repair garage. There are several; the panels act on the one whose mechanic the player spoke
// to.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Animator;

namespace Hearthforge {

class MechanicController;

class LiftStationSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<LiftStationSpot> instance;
    static std::vector<Ref<LiftStationSpot>> all;

    Ref<SceneObject> currentCar; // the one that stands here
    Ref<Animator> LiftAnimation;
    int32_t UnlockLevel = 1;
    Ref<SceneObject> CarMechanic;
    Ref<SceneObject> LockedCanvas; // says so as long as it is locked
    Ref<SceneObject> CarSpot;
    Ref<SceneObject> CharacterExitSpot;
    Ref<SceneObject> TowTruckSpot;

    static LiftStationSpot* FirstFree();
    static LiftStationSpot* HudLift(); // whose job the display shows
    static LiftStationSpot* ForMechanic(const SceneObject* mechanic);
    MechanicController* Mechanic() const;
    void LiftUp();
    void CheckStatus(); // after a new level

protected:
    void OnCreated() override;
    void OnDestroyed() override;
};

}
