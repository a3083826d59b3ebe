// Where the drag race begins.
#pragma once

#include "engine/core/Component.h"

class DragRacingSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DragRacingSpot> instance;

    void CheckStatus(); // after a new level

protected:
    void OnCreated() override { instance = this; }
};
