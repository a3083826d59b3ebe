// The bay of the tuning garage.
#pragma once

#include "engine/core/Component.h"

class Label;

namespace Hearthforge {

class GarageSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<GarageSpot> instance;

    Ref<SceneObject> currentCar; // the one that stands here
    int32_t UnlockLevel = 15;
    Ref<SceneObject> LockedCanvas; // the sign that says when it opens
    Ref<SceneObject> GarageDoor;   // shut as long
    Ref<Label> levelToUnlockTxt;
    Ref<SceneObject> CarGarageSpot;
    Ref<SceneObject> CarExitSpot; // eight places lie beside it
    Ref<SceneObject> GarageOccupiedSpot;

    bool stopShowingCountdown = true;

    void PlaceCarAtExit(SceneObject& car);
    void ForceGoHome(); // the job is done at once
    void CalculateRepairTime();
    void CheckStatus(); // after a new level

protected:
    void OnCreated() override { instance = this; }
};

}
