/*
 * Lists an object and its descendants as skeleton nodes, with the object of node i at index i. The
 * constructor fixes that order, and Apply relies on it to write poses back.
 */
#include "engine/anim/PosedTree.h"

#include "engine/core/SceneObject.h"

#include <algorithm>

// A thing that hangs on a finger makes it more than a detail.
static bool IsDetail(const SceneObject& object, std::span<const Ref<SceneObject>> details)
{
    // It must be listed itself, and so must everything below it.
    if (std::ranges::find(details, Ref(&object)) == details.end())
        return false;
    for (size_t i = 0; i < object.ChildCount(); ++i)
        if (!IsDetail(*object.Child(i), details))
            return false;
    return true;
}

PosedTree::PosedTree(SceneObject& top, std::vector<Pose>& rest, std::span<const Ref<SceneObject>> details)
{
    std::vector<Branch> left, none;
    // The first pass sets detail branches aside with their parent's number; the second appends
    // them. Parents still come before children, and the first `countFromAfar` nodes work without
    // the rest.
    Add({&top, -1}, details, left);
    countFromAfar = objects.size();
    for (const Branch& branch : left)
        Add(branch, {}, none);
    // A kept rest of the right size wins over how the objects stand now, which may be
    // mid-movement. Any other size is replaced by the present poses.
    if (rest.size() == skeleton.nodes.size()) {
        for (size_t i = 0; i < rest.size(); ++i)
            skeleton.nodes[i].rest = rest[i];
    } else {
        rest.resize(skeleton.nodes.size());
        skeleton.Rest(rest);
    }
}

void PosedTree::Add(const Branch& branch, std::span<const Ref<SceneObject>> details,
                    std::vector<Branch>& left)
{
    if (IsDetail(*branch.top, details)) {
        left.push_back(branch);
        return;
    }
    const int number = int(objects.size());
    objects.push_back(branch.top);
    skeleton.nodes.push_back({branch.top->Name(), branch.parent, branch.top->LocalPose()});
    for (size_t i = 0; i < branch.top->ChildCount(); ++i)
        Add({&*branch.top->Child(i), number}, details, left);
}

SceneObject* PosedTree::At(int node) const
{
    return node >= 0 ? objects[size_t(node)].Get() : nullptr;
}

void PosedTree::Apply(std::span<const Pose> pose, std::span<const BoundClip::Moves> moves) const
{
    for (size_t i = 0; i < pose.size(); ++i) {
        const BoundClip::Moves& node = moves[i];
        SceneObject* object = node.position || node.rotation || node.scale ? objects[i].Get() : nullptr;
        if (!object)
            continue;
        // Parts that no clip moves are read from the object at this moment, so changes made to
        // them elsewhere survive.
        const Pose& now = object->LocalPose();
        object->SetLocalPose({node.position ? pose[i].position : now.position,
                              node.rotation ? pose[i].rotation : now.rotation,
                              node.scale ? pose[i].scale : now.scale});
    }
}
