#include "engine/render/Mesh.h"

#include <atomic>
#include <cstddef>

namespace {

struct Vertex {
    Vec3 position;
    uint32_t normal;
    uint32_t tangent;
    Vec2 uv;
    uint32_t color;
    std::array<uint16_t, 4> bones; // low byte: joint, high byte: weight
};
static_assert(sizeof(Vertex) == 40);

uint32_t PackSigned(const Vec4& value) // 10 bits each for x, y and z, 2 for w
{
    const auto part = [](float number, float scale, uint32_t mask) {
        return uint32_t(int32_t(std::lround(glm::clamp(number, -1.0f, 1.0f) * scale))) & mask;
    };
    return part(value.x, 511, 1023) | part(value.y, 511, 1023) << 10 | part(value.z, 511, 1023) << 20 |
           part(value.w, 1, 3) << 30;
}

uint32_t PackUnsigned(const Vec4& value)
{
    const auto part = [](float number) { return uint32_t(glm::clamp(number, 0.0f, 1.0f) * 255 + 0.5f); };
    return part(value.x) | part(value.y) << 8 | part(value.z) << 16 | part(value.w) << 24;
}

std::vector<Vertex> PackVertices(const MeshData& data)
{
    std::vector<Vertex> vertices(data.positions.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        Vertex& vertex = vertices[i];
        vertex.position = data.positions[i];
        vertex.normal = PackSigned(Vec4(data.normals.empty() ? Space::Up : data.normals[i], 0));
        vertex.tangent = PackSigned(data.tangents.empty() ? Vec4(1, 0, 0, 1) : data.tangents[i]);
        vertex.uv = data.uv.empty() ? Vec2(0) : data.uv[i];
        vertex.color = data.colors.empty() ? PackUnsigned({1, 0, 0, 1}) : PackUnsigned(data.colors[i]);
        vertex.bones = {};
        if (!data.joints.empty())
            for (int k = 0; k < 4; ++k)
                vertex.bones[size_t(k)] =
                    uint16_t(data.joints[i][size_t(k)] | std::lround(data.weights[i][k] * 255) << 8);
    }
    return vertices;
}

uint32_t NewNumber()
{
    static std::atomic<uint32_t> last = 0;
    return ++last;
}

}

Mesh::Mesh(MeshData meshData, std::vector<Mat4> inverseBindPoses)
    : data(std::move(meshData)), bindPoses(std::move(inverseBindPoses)),
      bounds(Bounds::Around(data.positions)), number(NewNumber())
{
}

std::shared_ptr<Mesh> Mesh::Make(MeshData data, std::vector<Mat4> bindPoses)
{
    auto mesh = std::make_shared<Mesh>(std::move(data), std::move(bindPoses));
    Uploads::Add(mesh);
    return mesh;
}

void Mesh::Change(MeshData changed)
{
    data = std::move(changed);
    bounds = Bounds::Around(data.positions);
    number = NewNumber();
    UploadSome();
}

bool Mesh::UploadSome()
{
    const std::vector<Vertex> packed = PackVertices(data);
    if (!vertexArray) {
        vertices = Gpu::MakeBuffer();
        indices = Gpu::MakeBuffer();
        vertexArray = Gpu::MakeVertexArray();
    }
    Gpu::BindVertexArray(vertexArray);
    Gl::BindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    Gl::BufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(data.indices.size() * sizeof(uint32_t)),
                   data.indices.data(), GL_STATIC_DRAW);
    Gl::BindBuffer(GL_ARRAY_BUFFER, vertices);
    Gl::BufferData(GL_ARRAY_BUFFER, GLsizeiptr(packed.size() * sizeof(Vertex)), packed.data(),
                   GL_STATIC_DRAW);

    const auto attribute = [](GLuint place, GLint size, GLenum type, size_t offset) {
        Gl::EnableVertexAttribArray(place);
        Gl::VertexAttribPointer(place, size, type, type != GL_FLOAT, sizeof(Vertex),
                                reinterpret_cast<const void*>(offset));
    };
    attribute(Attribute::Position, 3, GL_FLOAT, offsetof(Vertex, position));
    attribute(Attribute::Normal, 4, GL_INT_2_10_10_10_REV, offsetof(Vertex, normal));
    attribute(Attribute::Tangent, 4, GL_INT_2_10_10_10_REV, offsetof(Vertex, tangent));
    attribute(Attribute::Uv, 2, GL_FLOAT, offsetof(Vertex, uv));
    attribute(Attribute::Color, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
    Gl::EnableVertexAttribArray(Attribute::Bones);
    Gl::VertexAttribIPointer(Attribute::Bones, 4, GL_UNSIGNED_SHORT, sizeof(Vertex),
                             reinterpret_cast<const void*>(offsetof(Vertex, bones)));
    isReady = true;
    return true;
}

void Mesh::Bind(GLuint instances, size_t offset, int values) const
{
    Gpu::BindVertexArray(vertexArray);
    Gl::BindBuffer(GL_ARRAY_BUFFER, instances);
    const int count = 3 + values;
    for (int i = 0; i < count; ++i)
        Gl::VertexAttribPointer(Attribute::Matrix + GLuint(i), 4, GL_FLOAT, GL_FALSE,
                                GLsizei(count * sizeof(Vec4)),
                                reinterpret_cast<const void*>(offset + size_t(i) * sizeof(Vec4)));
    for (; enabledValues < count; ++enabledValues) {
        Gl::EnableVertexAttribArray(Attribute::Matrix + GLuint(enabledValues));
        Gl::VertexAttribDivisor(Attribute::Matrix + GLuint(enabledValues), 1);
    }
    for (; enabledValues > count; --enabledValues)
        Gl::DisableVertexAttribArray(Attribute::Matrix + GLuint(enabledValues) - 1);
}

void ComputeNormals(MeshData& mesh)
{
    mesh.normals.assign(mesh.positions.size(), Vec3(0));
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const uint32_t a = mesh.indices[i], b = mesh.indices[i + 1], c = mesh.indices[i + 2];
        const Vec3 area =
            glm::cross(mesh.positions[b] - mesh.positions[a], mesh.positions[c] - mesh.positions[a]);
        for (const uint32_t corner : {a, b, c})
            mesh.normals[corner] += area;
    }
    for (Vec3& normal : mesh.normals)
        normal = glm::length(normal) > 0 ? glm::normalize(normal) : Space::Up;
}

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
