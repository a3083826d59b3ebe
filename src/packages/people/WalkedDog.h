// A dog on a lead. It keeps to its owner's side, and goes around his legs when he turns.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Animator;

class WalkedDog final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Animator> owner;
    Ref<SceneObject> lead;     // a metre long; it is pulled from his right hand to the collar
    Vec3 place{0.5f, 0, 0.4f}; // in the owner's space

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    Vec3 Aim() const;
    void Walk(const Vec3& way);

    Ref<Animator> body;
    Vec3 velocity{0};
    Vec3 ownerBefore{0};
};
