// A group of street sellers: their cars stand there while the player is near.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class SellerCarSpawn;

class TriggerCarSpawn final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<SellerCarSpawn>> characters;
    float spawnDelayPerCar = 0.1f; // s
    float exitDelay = 5;           // s
    float spawnDistance = 240, despawnDistance = 300, hiddenDistance = 160;
    Ref<SceneObject> TeleportCharacterPos;
};
