// Where a building of the dealership has the places for cars.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class BoxCollider;

class ParkingLayout final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<SceneObject>> anchors; // by the number of the place
    Ref<BoxCollider> dealershipArea;
    Ref<SceneObject> overflowPoint;    // a row of cars begins here, to its right
    Ref<SceneObject> playerSpawnPoint; // after an upgrade

    SceneObject* GetAnchor(int32_t parkingId) const; // none: the building has no such place
};
