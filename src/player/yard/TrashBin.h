// A bin for bags; it glows and opens its lid for whoever comes with one.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class Collider;
class OutlineEffectBuyer;
namespace Hearthforge {
class ItemScript;
}

class TrashBin final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<TrashBin> InRange; // of a player who carries a bag

    Ref<OutlineEffectBuyer> highlight;
    Ref<SceneObject> lid;
    Vec3 lidAxis{1, 0, 0};
    float openAngle = -105;     // degrees
    float lidSpeed = 6;         // of its whole way, a second
    Ref<SceneObject> dropPoint; // where bags fall in
    float openDistance = 4;     // metres on the ground, as the next
    float interactDistance = 3.5f;
    Ref<Collider> interactTrigger; // on only while a bag is carried

    static int32_t ActiveCount() { return int32_t(active.size()); }
    static TrashBin* Nearest(const Vec3& position);

    Hearthforge::ItemScript* Item() const { return item.Get(); }
    Vec3 DropPosition() const;
    void SetHighlight(bool on);

    void ThrowIn(); // what the player carries

    // Its lid stays open for a bag on its way.
    void BeginReceive() { ++receiving; }
    void EndReceive();
    void CancelReceive(); // it doesn't come

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void SetOpen(bool open);
    void MoveLid();

    static std::vector<TrashBin*> active; // in the order in which they were switched on

    Ref<Hearthforge::ItemScript> item;
    Quat lidRest{1, 0, 0, 0};
    float lidOpen = 0; // 1 wide open
    bool isOpen = false;
    int32_t receiving = 0;
    bool highlighted = false;
};
