// Triangles that things touch, shared by all that stand around with the same shape.
//
// A model gives them where templates name it: `mesh="town/bench"`. Its first simpler level serves where it
// has one.
#pragma once

#include "engine/render/ModelData.h"

#include <memory>
#include <optional>

class TriangleTree;
class btBvhTriangleMeshShape;

class CollisionMesh {
public:
    explicit CollisionMesh(std::vector<Vec3> meshCorners, std::vector<uint32_t> meshIndices);
    ~CollisionMesh();

    bool IsEmpty() const { return indices.size() < 3; }
    const std::vector<Vec3>& Corners() const { return corners; }
    const std::vector<uint32_t>& Indices() const { return indices; }

    // None when it is empty. The library's shape knows its mesh by the user pointer.
    btBvhTriangleMeshShape* Triangles() const { return triangles.get(); }
    const TriangleTree& Tree() const { return *tree; }

    // Where a line first meets a triangle, in the mesh's space; the normal looks to where the line begins.
    struct Hit {
        Vec3 point{0}, normal{0};
    };
    std::optional<Hit> FirstOn(const Vec3& from, const Vec3& to) const;

private:
    struct Layout;
    std::vector<Vec3> corners;
    std::vector<uint32_t> indices;
    std::unique_ptr<Layout> layout; // tells the library where the two lie
    std::unique_ptr<btBvhTriangleMeshShape> triangles;
    std::unique_ptr<TriangleTree> tree;
};
