// A car that somebody in the town will sell. His price is a matter between him and the player.
#pragma once

#include "market/CarListElement.h"

class LocalCarListElement final : public CarListElement {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> TeleportPosition;
    Ref<SceneObject> LookAtTarget; // the seller

    void GenerateCarStats(int32_t carId, int32_t condition, int32_t rating);
    void OpenTeleportPopup();
    void BuyTeleport();
    void Teleport();
};
