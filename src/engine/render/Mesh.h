// Triangles on the graphics card, made from a MeshData.
#pragma once

#include "engine/core/Bounds.h"
#include "engine/render/GeometryBuffer.h"
#include "engine/render/ModelData.h"
#include "engine/render/Uploads.h"

// Where a vertex shader finds what; Common.glsl names the same places.
namespace Attribute {
inline constexpr GLuint Position = 0, Normal = 1, Tangent = 2, Uv = 3, Color = 4, Bones = 5;
inline constexpr GLuint Matrix = 6; // three rows
inline constexpr GLuint Values = 9; // of the material, up to 15
inline constexpr int MaxValues = 7; // shaders with more read them from a texture
}

class Mesh final : public Uploadable {
public:
    explicit Mesh(const MeshData& data, std::vector<Mat4> inverseBindPoses = {});

    // Reaches the graphics card over the next frames and is drawn from then on.
    static std::shared_ptr<Mesh> Make(const MeshData& data, std::vector<Mat4> bindPoses = {});

    const std::string& Name() const { return name; }
    const Bounds& LocalBounds() const { return bounds; }
    const std::vector<MeshPart>& Parts() const { return parts; }
    void SetParts(std::vector<MeshPart> newParts) { parts = std::move(newParts); }
    const std::vector<Mat4>& BindPoses() const { return bindPoses; } // from the mesh to each bone at rest
    size_t BoneCount() const { return boneCount; } // that move its corners: the first so many of its skeleton
    uint32_t Number() const { return number; } // no two meshes share one, and a changed mesh gets a new one

    // For meshes made at run time: shows the new corners at once.
    void Change(const MeshData& changed);
    void
    MoveCorners(const MeshData& moved); // of the same triangles, for those who know its bounds themselves
    static uint32_t Changes() { return changes; } // how often that happened to any

    bool IsReady() const { return isReady; }
    bool UploadSome() override;

    const GeometryBuffer::Place& Place() const { return place; }

    // Only the graphics card keeps them: both are empty once the mesh is ready.
    const std::vector<PackedCorner>& Corners() const { return corners; }
    const std::vector<uint32_t>& Indices() const { return indices; }

private:
    void Take(const MeshData& data);

    static inline uint32_t changes = 0;

    std::string name;
    std::vector<MeshPart> parts;
    std::vector<PackedCorner> corners;
    std::vector<PackedBones> bones;
    std::vector<uint32_t> indices;
    std::vector<Mat4> bindPoses;
    size_t boneCount = 0;
    Bounds bounds;
    uint32_t number = 0;
    bool isReady = false;
    GeometryBuffer::Place place;
};

// "Box", "Quad", or a mesh of a model: "cars/hatchback:Body".
bool ValueFromText(std::shared_ptr<Mesh>& mesh, std::string_view text);

// Unit shapes: a box around the origin, and an upright square that faces -z.
MeshData MakeBox(const Vec3& size = {1, 1, 1});
MeshData MakeQuad();
