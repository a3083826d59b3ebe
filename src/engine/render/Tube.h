// A round hose or cable through points of the world. It may bend in every frame, and then asks for no memory.
#pragma once

#include "engine/render/Drawable.h"
#include "engine/render/ModelData.h"

class Tube final : public Drawable {
    MEMBERS_BY_NAME

public:
    float radius = 0.02f;
    float endRadius = 0.02f; // towards the last point

    void Bend(std::span<const Vec3> through); // as many as the first time; its corners are rounded

    Bounds WorldBounds() const override { return bounds; }
    void Collect(Collector& collector) override;

private:
    static constexpr size_t Sides = 6;

    void Make();
    void Round(std::span<const Vec3> through);

    std::vector<Vec3> middles; // of the rings
    MeshData corners;
    Bounds bounds;
    std::shared_ptr<Mesh> mesh;
    bool isBent = false; // since it was drawn
};
