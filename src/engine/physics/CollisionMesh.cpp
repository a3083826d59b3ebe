#include "engine/physics/CollisionMesh.h"

#include "engine/content/AssetType.h"
#include "engine/content/GltfReader.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/TriangleTree.h"

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <algorithm>
#include <stdexcept>

struct CollisionMesh::Layout {
    btTriangleIndexVertexArray arrays;
};

CollisionMesh::CollisionMesh(std::vector<Vec3> meshCorners, std::vector<uint32_t> meshIndices)
    : corners(std::move(meshCorners)), indices(std::move(meshIndices))
{
    if (IsEmpty())
        return;
    btIndexedMesh part;
    part.m_numTriangles = int(indices.size() / 3);
    part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(indices.data());
    part.m_triangleIndexStride = 3 * sizeof(uint32_t);
    part.m_numVertices = int(corners.size());
    part.m_vertexBase = reinterpret_cast<const unsigned char*>(corners.data());
    part.m_vertexStride = sizeof(Vec3);
    layout = std::make_unique<Layout>();
    layout->arrays.addIndexedMesh(part, PHY_INTEGER);
    triangles = std::make_unique<btBvhTriangleMeshShape>(&layout->arrays, true);
    triangles->setUserPointer(this);
    tree = std::make_unique<TriangleTree>(corners, indices);
}

CollisionMesh::~CollisionMesh() = default;

std::optional<CollisionMesh::Hit> CollisionMesh::FirstOn(const Vec3& from, const Vec3& to) const
{
    struct Nearest final : btTriangleRaycastCallback {
        using btTriangleRaycastCallback::btTriangleRaycastCallback;
        btVector3 normal{0, 0, 0};

        btScalar reportHit(const btVector3& hitNormal, btScalar part, int, int) override
        {
            normal = hitNormal;
            return part;
        }
    };
    Nearest nearest(ToBullet(from), ToBullet(to));
    if (triangles)
        triangles->performRaycast(&nearest, nearest.m_from, nearest.m_to);
    if (nearest.m_hitFraction >= 1)
        return std::nullopt;
    return Hit{glm::mix(from, to, nearest.m_hitFraction), FromBullet(nearest.normal)};
}

namespace {

// In the space of the model's outermost object, whose own pose is that of each instance.
Mat4 PlaceOf(const ModelData& model, int node)
{
    Mat4 place(1);
    for (int parent; (parent = model.nodes[size_t(node)].parent) >= 0; node = parent)
        place = Space::ToMatrix(model.nodes[size_t(node)].pose) * place;
    return place;
}

std::shared_ptr<CollisionMesh> ReadCollisionMesh(const AssetFile& file)
{
    const ModelData model = ReadGltf(file.file);
    const auto isLevel = [](const ModelNode& node, const char* mark) {
        return node.mesh >= 0 && node.name.find(mark) != std::string::npos;
    };
    const bool hasLevels =
        std::ranges::any_of(model.nodes, [&](const ModelNode& node) { return isLevel(node, "_LOD1"); });
    std::vector<Vec3> corners;
    std::vector<uint32_t> indices;
    for (size_t i = 0; i < model.nodes.size(); ++i) {
        const ModelNode& node = model.nodes[i];
        if (node.mesh < 0 || (hasLevels ? !isLevel(node, "_LOD1") : isLevel(node, "_LOD")))
            continue;
        const MeshData& mesh = model.meshes[size_t(node.mesh)];
        const Mat4 place = PlaceOf(model, int(i));
        const uint32_t first = uint32_t(corners.size());
        for (const Vec3& position : mesh.positions)
            corners.push_back(Vec3(place * Vec4(position, 1)));
        for (const uint32_t index : mesh.indices)
            indices.push_back(first + index);
    }
    if (indices.size() < 3)
        throw std::runtime_error(file.file + ": it has no triangles to touch");
    corners.shrink_to_fit();
    indices.shrink_to_fit();
    return std::make_shared<CollisionMesh>(std::move(corners), std::move(indices));
}

const AssetLoader<CollisionMesh>
    collisionMeshes({.name = "collision mesh", .folders = {"models"}, .extensions = {".glb"}},
                    &ReadCollisionMesh);

}
