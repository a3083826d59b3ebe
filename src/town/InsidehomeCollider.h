// The player's plot around his house. At night a mark leads there, until he has come.
#pragma once

#include "engine/core/Component.h"

class InsidehomeCollider final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<InsidehomeCollider> instance;

    Ref<SceneObject> HomeHudElement;

protected:
    void OnCreated() override { instance = this; }
    void OnTriggerEntered(Collider& visitor) override;
};
