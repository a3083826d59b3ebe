// The entrance of the auction hall.
#pragma once

#include "engine/core/Component.h"

class AuctionSystem;

class AuctionSpot final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t UnlockLevel = 5;
    Ref<SceneObject> GarageDoor; // shut as long as the auction is locked
    Ref<AuctionSystem> AuctionSystemObj;
};
