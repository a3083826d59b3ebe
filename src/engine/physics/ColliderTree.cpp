#include "engine/physics/ColliderTree.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/TriggerVisits.h"

btDbvt& ColliderTree::Tree()
{
    static btDbvt tree;
    return tree;
}

btDbvt& ColliderTree::TriggerTree()
{
    static btDbvt tree;
    return tree;
}

void ColliderTree::Add(Collider& collider)
{
    collider.node = std::make_unique<ColliderNode>();
    collider.node->collider = &collider;
    Move(collider);
}

void ColliderTree::Remove(Collider& collider)
{
    Tree().remove(collider.node->leaf);
    if (collider.node->triggerLeaf)
        TriggerTree().remove(collider.node->triggerLeaf);
    collider.node.reset();
}

void ColliderTree::Move(Collider& collider)
{
    ColliderNode& node = *collider.node;
    const SceneObject& object = collider.Object();
    node.transform = ToBullet(object.PointToWorld(collider.Center()), object.Rotation());
    TriggerVisits::NoteMoved(collider);

    btVector3 min, max;
    collider.shape->getAabb(node.transform, min, max);
    btDbvtVolume volume = btDbvtVolume::FromMM(min, max);
    if (node.leaf)
        Tree().update(node.leaf, volume);
    else
        node.leaf = Tree().insert(volume, &collider);
    if (node.triggerLeaf)
        TriggerTree().update(node.triggerLeaf, volume);
    else if (collider.isTrigger)
        node.triggerLeaf = TriggerTree().insert(volume, &collider);
}

ColliderNode& ColliderTree::NodeOf(Collider& collider)
{
    return *collider.node;
}

Narrow::Place ColliderTree::PlaceOf(const Collider& collider)
{
    return {*collider.shape, collider.node->transform};
}

bool ColliderTree::IsMeant(const Collider& collider, const Among& among)
{
    if (!(among.layers >> collider.Object().Layer() & 1) ||
        (among.except && collider.node->body == among.except))
        return false;
    return among.triggers == Triggers::Include || collider.isTrigger == (among.triggers == Triggers::Only);
}
