// The dealership's plot: tells whether the player is there.
#pragma once

#include "engine/core/Component.h"

class InsideDealershipCollider final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<InsideDealershipCollider> instance;

    bool isPlayerInside = false;

protected:
    void OnCreated() override { instance = this; }
};
