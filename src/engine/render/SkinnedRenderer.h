// Shows a mesh that bends with the bones of a skeleton.
#pragma once

#include "engine/render/Drawable.h"
#include "engine/render/Mesh.h"

class SceneObject;

class SkinnedRenderer : public Drawable {
    MEMBERS_BY_NAME

public:
    std::shared_ptr<Mesh> mesh;
    std::vector<Ref<SceneObject>> bones; // in the order that the mesh counts them

    Bounds WorldBounds() const override;
    void Collect(Collector& collector) override;

private:
    Mat4 place{0}; // carries the number of the first bone
};
