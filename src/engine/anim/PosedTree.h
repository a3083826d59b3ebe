// The scene objects that clips move: an object and all below it, as a skeleton in the same order.
#pragma once

#include "engine/anim/BoundClip.h"
#include "engine/core/Ref.h"

class SceneObject;

class PosedTree {
public:
    // `rest` is how the objects stood when they were bound for the first time. Whoever keeps it in a
    // registered field also has a copy of an object in the middle of a movement bound aright. `details` are
    // bones that one sees only from near, such as fingers: they come last.
    PosedTree(SceneObject& top, std::vector<Pose>& rest, std::span<const Ref<SceneObject>> details = {});

    const Skeleton& Nodes() const { return skeleton; }
    size_t CountFromAfar() const { return countFromAfar; } // of nodes, without the details
    SceneObject* At(int node) const;                       // none: destroyed meanwhile, or -1
    void Apply(std::span<const Pose> pose, std::span<const BoundClip::Moves> moves) const;

private:
    struct Branch {
        SceneObject* top;
        int parent;
    };
    void Add(const Branch& branch, std::span<const Ref<SceneObject>> details, std::vector<Branch>& left);

    Skeleton skeleton;
    std::vector<Ref<SceneObject>> objects;
    size_t countFromAfar = 0;
};
