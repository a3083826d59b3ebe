/*
 * Packs a MeshData into small corners and passes them to the shared geometry buffer. Take fills
 * the packed lists, and UploadSome sends them and frees them. Make leaves the upload to the queue,
 * while Change does both steps at once. The functions at the end build simple shapes as MeshData.
 */
#include "engine/render/Mesh.h"

#include <algorithm>
#include <atomic>

namespace {

// Rounds away from zero and keeps the low bits as two's complement: 0.5 becomes 256, and -1
// becomes -511, stored as 513.
uint32_t PackSigned(const Vec4& value) // 10 bits each for x, y and z, 2 for w
{
    const auto part = [](float number, float scale, uint32_t mask) {
        const float scaled = glm::clamp(number, -1.0f, 1.0f) * scale;
        return uint32_t(int32_t(scaled + std::copysign(0.5f, scaled))) & mask;
    };
    return part(value.x, 511, 1023) | part(value.y, 511, 1023) << 10 | part(value.z, 511, 1023) << 20 |
           part(value.w, 1, 3) << 30;
}

// Red lands in the lowest byte; 0.5 becomes 128.
uint32_t PackUnsigned(const Vec4& value)
{
    const auto part = [](float number) { return uint32_t(glm::clamp(number, 0.0f, 1.0f) * 255 + 0.5f); };
    return part(value.x) | part(value.y) << 8 | part(value.z) << 16 | part(value.w) << 24;
}

void PackCorners(const MeshData& data, std::vector<PackedCorner>& corners)
{
    corners.resize(data.positions.size());
    for (size_t i = 0; i < corners.size(); ++i) {
        PackedCorner& corner = corners[i];
        corner.position = data.positions[i];
        corner.normal = PackSigned(Vec4(data.normals.empty() ? Space::Up : data.normals[i], 0));
        corner.tangent = PackSigned(data.tangents.empty() ? Vec4(1, 0, 0, 1) : data.tangents[i]);
        corner.uv = data.uv.empty() ? Vec2(0) : data.uv[i];
        corner.color = data.colors.empty() ? PackUnsigned({1, 0, 0, 1}) : PackUnsigned(data.colors[i]);
    }
}

// The joint sits in the low byte and its weight in the high one: joint 7 at weight 0.5 gives 7 +
// 128 * 256 = 32775. Empty for a mesh without joints.
std::vector<PackedBones> PackBones(const MeshData& data)
{
    std::vector<PackedBones> bones(data.joints.size());
    for (size_t i = 0; i < bones.size(); ++i)
        for (int k = 0; k < 4; ++k)
            bones[i][size_t(k)] =
                uint16_t(data.joints[i][size_t(k)] | std::lround(data.weights[i][k] * 255) << 8);
    return bones;
}

uint32_t NewNumber()
{
    static std::atomic<uint32_t> last = 0;
    // Starts at 1, so 0 is left to a mesh that has no number yet; being atomic, it gives no two
    // threads the same.
    return ++last;
}

}

Mesh::Mesh(const MeshData& data, std::vector<Mat4> inverseBindPoses) : bindPoses(std::move(inverseBindPoses))
{
    Take(data);
}

std::shared_ptr<Mesh> Mesh::Make(const MeshData& data, std::vector<Mat4> bindPoses)
{
    auto mesh = std::make_shared<Mesh>(data, std::move(bindPoses));
    Uploads::Add(mesh);
    return mesh;
}

void Mesh::Take(const MeshData& data)
{
    name = data.name;
    parts = data.parts;
    PackCorners(data, corners);
    bones = PackBones(data);
    // One more than the highest joint used: joints 0, 3 and 7 make 8, even if some between are
    // unused.
    boneCount = 0;
    for (const std::array<uint8_t, 4>& joints : data.joints)
        boneCount = std::max<size_t>(boneCount, *std::ranges::max_element(joints) + 1);
    indices = data.indices;
    bounds = Bounds::Around(data.positions);
    number = NewNumber();
}

void Mesh::Change(const MeshData& changed)
{
    Take(changed);
    ++changes;
    UploadSome();
}

// Leaves bounds, number and indices as they are. The packing list is shared by all meshes and
// keeps its memory, so calls must not overlap.
void Mesh::MoveCorners(const MeshData& moved)
{
    static std::vector<PackedCorner>& packed = *new std::vector<PackedCorner>; // for all that come after it
    PackCorners(moved, packed);
    place.MoveCorners(packed);
}

// Sends everything in one call, so it reports being done straight away. Take must run before it,
// as the lists are empty afterwards.
bool Mesh::UploadSome()
{
    place = GeometryBuffer::Put(corners, bones, indices);
    corners = std::vector<PackedCorner>(); // = {} would keep their memory
    bones = std::vector<PackedBones>();
    indices = std::vector<uint32_t>();
    isReady = true;
    return true;
}

// Right and up reach from the center to the edges, so they are half the sides. Corners run from
// the top left, where uv is 0, 0, by way of the top right.
static void AddFace(MeshData& mesh, const Vec3& center, const Vec3& right, const Vec3& up)
{
    const uint32_t first = uint32_t(mesh.positions.size());
    const Vec3 normal = glm::normalize(glm::cross(up, right));
    for (const auto& [x, y] : {std::pair{-1.0f, 1.0f}, {1.0f, 1.0f}, {1.0f, -1.0f}, {-1.0f, -1.0f}}) {
        mesh.positions.push_back(center + right * x + up * y);
        mesh.normals.push_back(normal);
        mesh.tangents.push_back(Vec4(glm::normalize(right), 1));
        mesh.uv.push_back({0.5f + 0.5f * x, 0.5f - 0.5f * y});
    }
    for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u})
        mesh.indices.push_back(first + corner);
}

// Makes one part of all indices, so every face must be in by now: a box has 6 * 6 = 36.
static MeshData Finished(MeshData mesh)
{
    mesh.parts = {{0, uint32_t(mesh.indices.size()), ""}};
    return mesh;
}

MeshData MakeBox(const Vec3& size)
{
    MeshData mesh;
    mesh.name = "Box";
    const Vec3 half = size * 0.5f;
    const Vec3 x{half.x, 0, 0}, y{0, half.y, 0}, z{0, 0, half.z};
    // Each pair of right and up is chosen so that up cross right points outward: here y cross x
    // gives -z.
    AddFace(mesh, -z, x, y);
    AddFace(mesh, z, -x, y);
    AddFace(mesh, -x, -z, y);
    AddFace(mesh, x, z, y);
    AddFace(mesh, y, x, z);
    AddFace(mesh, -y, x, -z);
    return Finished(std::move(mesh));
}

MeshData MakeQuad()
{
    MeshData mesh;
    mesh.name = "Quad";
    AddFace(mesh, Vec3(0), {0.5f, 0, 0}, {0, 0.5f, 0});
    return Finished(std::move(mesh));
}
