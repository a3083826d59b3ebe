// Where the drag race begins.
#pragma once

#include "engine/core/Component.h"

class DragRacingSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DragRacingSpot> instance;

    int32_t UnlockLevel = 0;
    Ref<SceneObject> DragRacingSpawnSpot; // for whoever comes back

    void CheckStatus(); // after a new level

protected:
    void OnCreated() override { instance = this; }
};
