// The entrance of the auction hall.
#pragma once

#include "engine/core/Component.h"

class AuctionSystem;

class AuctionSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<AuctionSpot> instance;

    int32_t UnlockLevel = 5;
    Ref<SceneObject> GarageDoor; // shut as long as the auction is locked
    Ref<AuctionSystem> AuctionSystemObj;

    void CheckStatus(); // after a new level

protected:
    void OnCreated() override { instance = this; }
};
