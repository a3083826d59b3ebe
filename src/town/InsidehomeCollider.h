// The player's plot around his house.
#pragma once

#include "engine/core/Component.h"

class InsidehomeCollider final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<InsidehomeCollider> instance;

    Ref<SceneObject> HomeHudElement; // shows the way at night

protected:
    void OnCreated() override { instance = this; }
};
