// Where one leaves for the speedway to find out how fast a car is.
#pragma once

#include "engine/core/Component.h"

class SpeedTestSpot final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> SpeedTestSpawnSpot; // for whoever comes back
};
