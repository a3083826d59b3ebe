#include "engine/anim/PosedTree.h"

#include "engine/core/SceneObject.h"

PosedTree::PosedTree(SceneObject& top, std::vector<Pose>& rest)
{
    Add(top, -1);
    if (rest.size() == skeleton.nodes.size()) {
        for (size_t i = 0; i < rest.size(); ++i)
            skeleton.nodes[i].rest = rest[i];
    } else {
        rest.resize(skeleton.nodes.size());
        skeleton.Rest(rest);
    }
}

void PosedTree::Add(SceneObject& object, int parent)
{
    const int number = int(objects.size());
    objects.push_back(&object);
    skeleton.nodes.push_back({object.Name(), parent, object.LocalPose()});
    for (size_t i = 0; i < object.ChildCount(); ++i)
        Add(*object.Child(i), number);
}

SceneObject* PosedTree::At(int node) const
{
    return node >= 0 ? objects[size_t(node)].Get() : nullptr;
}

void PosedTree::Apply(std::span<const Pose> pose, std::span<const BoundClip::Moves> moves) const
{
    for (size_t i = 0; i < objects.size(); ++i) {
        const BoundClip::Moves& node = moves[i];
        SceneObject* object = node.position || node.rotation || node.scale ? objects[i].Get() : nullptr;
        if (!object)
            continue;
        const Pose& now = object->LocalPose();
        object->SetLocalPose({node.position ? pose[i].position : now.position,
                              node.rotation ? pose[i].rotation : now.rotation,
                              node.scale ? pose[i].scale : now.scale});
    }
}
