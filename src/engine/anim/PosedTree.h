// The scene objects that clips move: an object and all below it, as a skeleton in the same order.
#pragma once

#include "engine/anim/BoundClip.h"
#include "engine/core/Ref.h"

class SceneObject;

class PosedTree {
public:
    // `rest` is how the objects stood when they were bound for the first time. Whoever keeps it in a
    // registered field also has a copy of an object in the middle of a movement bound aright.
    PosedTree(SceneObject& top, std::vector<Pose>& rest);

    const Skeleton& Nodes() const { return skeleton; }
    SceneObject* At(int node) const; // none: destroyed meanwhile, or -1
    void Apply(std::span<const Pose> pose, std::span<const BoundClip::Moves> moves) const;

private:
    void Add(SceneObject& object, int parent);

    Skeleton skeleton;
    std::vector<Ref<SceneObject>> objects;
};
