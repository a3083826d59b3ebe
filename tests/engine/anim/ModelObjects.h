// Scene objects for the nodes of a model, without anything to see.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/render/ModelData.h"

inline SceneObject* MakeObjects(const ModelData& model)
{
    std::vector<SceneObject*> objects;
    for (const ModelNode& node : model.nodes) {
        objects.push_back(
            SceneObject::Create(node.name, node.parent == -1 ? nullptr : objects[size_t(node.parent)]));
        objects.back()->SetLocalPose(node.pose);
    }
    return objects.at(0);
}
