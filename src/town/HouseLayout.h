// What a level of the player's house covers, and where to go instead.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class BoxCollider;

class HouseLayout final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<BoxCollider> houseArea;
    Ref<SceneObject> playerSpawnPoint;
    std::vector<Ref<SceneObject>> parkingPoints;
    Ref<SceneObject> overflowPoint; // a row of cars begins here, to its right

    void MoveOccupantsOut(); // players and cars that stand where the new house is

private:
    bool Covers(const SceneObject& car) const;
    void MoveCarsOut();
};
