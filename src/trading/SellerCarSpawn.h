// The car that a street seller offers: which one it is, and where it stands.
#pragma once

#include "engine/core/Component.h"

class SellerCarSpawn final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> car_container; // the car that is for sale here
    Ref<SceneObject> CarSpawnLocation;
    Ref<SceneObject> PickupSpawnPosition; // where a tow truck fetches the car
    Ref<SceneObject> CarPickupSpot;
    bool isJunkYard = false; // offers wrecks
    bool ShowAllCars = true; // of any tier

    void StartCarSpawn(); // another car is for sale
};
