// A car that somebody in the town will sell. His price is a matter between him and the player.
#pragma once

#include "market/CarListElement.h"

class LocalCarListElement final : public CarListElement {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> TeleportPosition;
    Ref<SceneObject> LookAtTarget; // the seller

    void GenerateCarStats(int32_t carId); // condition and rating are what he says of it this time
    void OpenTeleportPopup();
    void BuyTeleport();
    void Teleport();
};
