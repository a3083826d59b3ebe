// All colliders that are on, by place, so that queries touch only what is near. It sees them where their
// objects stand, whatever the simulation does.
#pragma once

#include "engine/core/Bounds.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Narrow.h"
#include "engine/physics/Physics.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include <memory>

class Body;

struct ColliderNode {
    Collider* collider = nullptr;
    Body* body = nullptr; // that holds it
    btDbvtNode* leaf = nullptr;
    btDbvtNode* triggerLeaf = nullptr; // in the tree of triggers alone
    btTransform transform;
    std::unique_ptr<btRigidBody> still; // of a solid collider without a body
    uint32_t movedInLook = 0;           // the last look at the triggers before which it had moved
};

class ColliderTree {
public:
    static void Add(Collider& collider);
    static void Remove(Collider& collider);
    static void Move(Collider& collider); // to where its object stands

    static ColliderNode& NodeOf(Collider& collider);        // which must be on
    static Narrow::Place PlaceOf(const Collider& collider); // which must be on
    static bool IsMeant(const Collider& collider, const Among& among);

    // Everything whose box touches the given one; the order is that of the tree, not of creation.
    template <class Do>
    static void ForEachNear(const Bounds& bounds, Do&& action, bool onlyTriggers = false);
    template <class Do>
    static void ForEachAlong(const Vec3& from, const Vec3& to, Do&& action);

private:
    static btDbvt& Tree();
    static btDbvt& TriggerTree();
};

template <class Do>
void ColliderTree::ForEachNear(const Bounds& bounds, Do&& action, bool onlyTriggers)
{
    struct Visitor final : btDbvt::ICollide {
        Do& act;
        explicit Visitor(Do& given) : act(given) {}
        void Process(const btDbvtNode* leaf) override { act(*static_cast<Collider*>(leaf->data)); }
    } visitor(action);
    const btDbvtVolume volume = btDbvtVolume::FromMM(ToBullet(bounds.min), ToBullet(bounds.max));
    btDbvt& tree = onlyTriggers ? TriggerTree() : Tree();
    tree.collideTV(tree.m_root, volume, visitor);
}

template <class Do>
void ColliderTree::ForEachAlong(const Vec3& from, const Vec3& to, Do&& action)
{
    struct Visitor final : btDbvt::ICollide {
        Do& act;
        explicit Visitor(Do& given) : act(given) {}
        void Process(const btDbvtNode* leaf) override { act(*static_cast<Collider*>(leaf->data)); }
    } visitor(action);
    btDbvt::rayTest(Tree().m_root, ToBullet(from), ToBullet(to), visitor);
}
