#include "engine/render/GeometryBuffer.h"

#include "engine/render/Mesh.h"

#include <algorithm>
#include <cstddef>
#include <memory>
#include <mutex>

// The first one takes a whole scene, behind its loading screen. Later ones come in the middle of play.
static constexpr uint32_t FirstCorners = 1 << 20, LaterCorners = 1 << 16;
static constexpr uint32_t IndicesOfCorner = 3; // models have 2.7

// Never destroyed, since static objects let go of their meshes while the process ends.
static std::mutex& mutex = *new std::mutex;
static auto& buffers = *new std::vector<std::unique_ptr<GeometryBuffer>>;

// --- room --------------------------------------------------------------------------------------------------

bool GeometryBuffer::Room::Take(uint32_t count, uint32_t& first)
{
    const auto found = std::ranges::find_if(ranges, [=](const auto& range) { return range.second >= count; });
    if (found == ranges.end())
        return false;
    first = found->first;
    const uint32_t rest = found->second - count;
    ranges.erase(found);
    if (rest > 0)
        ranges[first + count] = rest;
    return true;
}

void GeometryBuffer::Room::GiveBack(uint32_t first, uint32_t count)
{
    auto next = ranges.lower_bound(first);
    if (next != ranges.end() && next->first == first + count) {
        count += next->second;
        next = ranges.erase(next);
    }
    if (next != ranges.begin())
        if (const auto previous = std::prev(next); previous->first + previous->second == first) {
            previous->second += count;
            return;
        }
    ranges[first] = count;
}

// --- places ------------------------------------------------------------------------------------------------

GeometryBuffer::Place& GeometryBuffer::Place::operator=(Place&& other) noexcept
{
    std::swap(buffer, other.buffer);
    std::swap(firstCorner, other.firstCorner);
    std::swap(cornerCount, other.cornerCount);
    std::swap(firstIndex, other.firstIndex);
    std::swap(indexCount, other.indexCount);
    return *this;
}

GeometryBuffer::Place::~Place()
{
    if (!buffer)
        return;
    const std::lock_guard lock(mutex);
    buffer->cornerRoom.GiveBack(firstCorner, cornerCount);
    buffer->indexRoom.GiveBack(firstIndex, indexCount);
}

template <class T>
static void Copy(GLuint to, uint32_t first, std::span<const T> values)
{
    Gl::BindBuffer(GL_COPY_WRITE_BUFFER, to);
    Gl::BufferSubData(GL_COPY_WRITE_BUFFER, GLintptr(first * sizeof(T)), GLsizeiptr(values.size_bytes()),
                      values.data());
}

void GeometryBuffer::Place::MoveCorners(std::span<const PackedCorner> corners) const
{
    Copy(buffer->cornerBuffer, firstCorner, corners);
}

bool GeometryBuffer::Take(Place& place)
{
    if (!cornerRoom.Take(place.cornerCount, place.firstCorner))
        return false;
    if (!indexRoom.Take(place.indexCount, place.firstIndex)) {
        cornerRoom.GiveBack(place.firstCorner, place.cornerCount);
        return false;
    }
    place.buffer = this;
    return true;
}

GeometryBuffer::Place GeometryBuffer::Put(std::span<const PackedCorner> corners,
                                          std::span<const PackedBones> bones,
                                          std::span<const uint32_t> indices)
{
    const bool hasBones = !bones.empty();
    Place place;
    place.cornerCount = std::max(uint32_t(corners.size()), 1u);
    place.indexCount = std::max(uint32_t(indices.size()), 1u);
    {
        const std::lock_guard lock(mutex);
        if (std::ranges::none_of(buffers, [&](const auto& buffer) {
                return bool(buffer->boneBuffer) == hasBones && buffer->Take(place);
            })) {
            const bool isFirst =
                std::ranges::all_of(buffers, [](const auto& each) { return bool(each->boneBuffer); });
            const uint32_t usual = isFirst && !hasBones ? FirstCorners : LaterCorners;
            buffers.emplace_back(
                new GeometryBuffer(uint32_t(buffers.size()), std::max(place.cornerCount, usual),
                                   std::max(place.indexCount, usual * IndicesOfCorner), hasBones));
            buffers.back()->Take(place);
        }
    }

    // Not every driver can add a number to all indices of a draw.
    std::vector<uint32_t> moved(indices.begin(), indices.end());
    for (uint32_t& index : moved)
        index += place.firstCorner;
    Copy(place.buffer->cornerBuffer, place.firstCorner, corners);
    if (hasBones)
        Copy(place.buffer->boneBuffer, place.firstCorner, bones);
    Copy(place.buffer->indexBuffer, place.firstIndex, std::span<const uint32_t>(moved));
    return place;
}

// --- buffers -----------------------------------------------------------------------------------------------

GeometryBuffer::GeometryBuffer(uint32_t bufferNumber, uint32_t corners, uint32_t indices, bool hasBones)
    : number(bufferNumber), cornerRoom(corners), indexRoom(indices), cornerBuffer(Gpu::MakeBuffer()),
      indexBuffer(Gpu::MakeBuffer()), vertexArray(Gpu::MakeVertexArray())
{
    Gpu::BindVertexArray(vertexArray);
    Gl::BindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    Gl::BufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices * sizeof(uint32_t)), nullptr, GL_STATIC_DRAW);
    Gl::BindBuffer(GL_ARRAY_BUFFER, cornerBuffer);
    Gl::BufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners * sizeof(PackedCorner)), nullptr, GL_STATIC_DRAW);

    const auto attribute = [](GLuint place, GLint size, GLenum type, size_t offset) {
        Gl::EnableVertexAttribArray(place);
        Gl::VertexAttribPointer(place, size, type, type != GL_FLOAT, sizeof(PackedCorner),
                                reinterpret_cast<const void*>(offset));
    };
    attribute(Attribute::Position, 3, GL_FLOAT, offsetof(PackedCorner, position));
    attribute(Attribute::Normal, 4, GL_INT_2_10_10_10_REV, offsetof(PackedCorner, normal));
    attribute(Attribute::Tangent, 4, GL_INT_2_10_10_10_REV, offsetof(PackedCorner, tangent));
    attribute(Attribute::Uv, 2, GL_FLOAT, offsetof(PackedCorner, uv));
    attribute(Attribute::Color, 4, GL_UNSIGNED_BYTE, offsetof(PackedCorner, color));
    if (!hasBones)
        return;
    boneBuffer = Gpu::MakeBuffer();
    Gl::BindBuffer(GL_ARRAY_BUFFER, boneBuffer);
    Gl::BufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners * sizeof(PackedBones)), nullptr, GL_STATIC_DRAW);
    Gl::EnableVertexAttribArray(Attribute::Bones);
    Gl::VertexAttribIPointer(Attribute::Bones, 4, GL_UNSIGNED_SHORT, sizeof(PackedBones), nullptr);
}

void GeometryBuffer::Bind(GLuint instances, size_t offset, int vectors) const
{
    Gpu::BindVertexArray(vertexArray);
    Gl::BindBuffer(GL_ARRAY_BUFFER, instances);
    for (int i = 0; i < vectors; ++i)
        Gl::VertexAttribPointer(Attribute::Matrix + GLuint(i), 4, GL_FLOAT, GL_FALSE,
                                GLsizei(size_t(vectors) * sizeof(Vec4)),
                                reinterpret_cast<const void*>(offset + size_t(i) * sizeof(Vec4)));
    for (; enabledVectors < vectors; ++enabledVectors) {
        Gl::EnableVertexAttribArray(Attribute::Matrix + GLuint(enabledVectors));
        Gl::VertexAttribDivisor(Attribute::Matrix + GLuint(enabledVectors), 1);
    }
    for (; enabledVectors > vectors; --enabledVectors)
        Gl::DisableVertexAttribArray(Attribute::Matrix + GLuint(enabledVectors) - 1);
}
