// Triangles that things touch, shared by all that stand around with the same shape.
//
// A model gives them where templates name it: `mesh="town/bench"`. Its first simpler level serves where it
// has one.
#pragma once

#include "engine/render/ModelData.h"

#include <memory>

class btBvhTriangleMeshShape;

class CollisionMesh {
public:
    explicit CollisionMesh(std::vector<Vec3> meshCorners, std::vector<uint32_t> meshIndices);
    ~CollisionMesh();

    bool IsEmpty() const { return indices.size() < 3; }
    const std::vector<Vec3>& Corners() const { return corners; }
    const std::vector<uint32_t>& Indices() const { return indices; }
    btBvhTriangleMeshShape* Triangles() const { return triangles.get(); } // none when it is empty

private:
    struct Layout;
    std::vector<Vec3> corners;
    std::vector<uint32_t> indices;
    std::unique_ptr<Layout> layout; // tells the library where the two lie
    std::unique_ptr<btBvhTriangleMeshShape> triangles;
};
