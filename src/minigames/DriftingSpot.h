// Where the drift begins.
#pragma once

#include "engine/core/Component.h"

class DriftingSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DriftingSpot> instance;

    int32_t UnlockLevel = 0;
    Ref<SceneObject> DriftingSpawnSpot; // for whoever comes back

    void CheckStatus(); // after a new level

protected:
    void OnCreated() override { instance = this; }
};
