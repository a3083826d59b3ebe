// The dealership's ground, as far as its building reaches: tells who is there, the player or a car of his.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>

class BoxCollider;

class InsideDealershipCollider final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<InsideDealershipCollider> instance;

    bool isPlayerInside = false;

    void Cover(const BoxCollider* area); // none: what the scene gave it
    bool Contains(const Vec3& worldPoint) const;

protected:
    void OnCreated() override { instance = this; }
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;
    void OnFrame() override;

private:
    void NotePlayerLeft();

    struct Area {
        Vec3 position;
        Quat rotation;
        Vec3 center, size; // of its box
    };
    std::optional<Area> inScene;
};
