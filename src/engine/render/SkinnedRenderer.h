// Shows a mesh that bends with the bones of a skeleton.
#pragma once

#include "engine/render/MeshRenderer.h"

class SkinnedRenderer : public MeshRenderer {
    MEMBERS_BY_NAME

public:
    SkinnedRenderer() { shape = nullptr; } // its bones say where it is

    std::vector<Ref<SceneObject>> bones; // in the order that the mesh counts them

    Bounds WorldBounds() const override;
    void Collect(Collector& collector) override;

private:
    Mat4 place{0}; // carries the number of the first bone
};
