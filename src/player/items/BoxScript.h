// A box that the player carries before him and throws.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Body;

namespace Hearthforge {

class ItemScript;

class BoxScript final : public Component {
    MEMBERS_BY_NAME

public:
    bool isHolding = false;
    Ref<Body> rigidbody;
    Vec3 initialSize{1};
    Ref<SceneObject> hands; // at its sides while he carries it

    static bool IsCarried(const ItemScript& item);
    void Interact(); // picks it up or lets it go

protected:
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void PickUp();
    void Throw();
    bool KeepBeforeWalls(); // false: there is none
    void SetSolid(bool isSolid);
};

}
