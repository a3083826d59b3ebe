// One of the showroom's places for a car: a box on the ground, locked until the player reaches its level.
#pragma once

#include "engine/core/Component.h"

class Label;

class ParkingSpot final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t ParkingId = 0; // which of a building's anchors it takes
    int32_t levelToUnlock = 0;
    Ref<SceneObject> lockedStuff; // what stands there while it is locked
    Ref<SceneObject> lockedTxt;
    Ref<Label> levelToUnlockTxt;
};
