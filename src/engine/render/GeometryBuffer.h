// Corners and triangles of many meshes in the same buffers, so that different meshes are drawn in one go.
#pragma once

#include "engine/core/Math.h"
#include "engine/render/Gpu.h"

#include <array>
#include <map>
#include <span>

struct PackedCorner {
    Vec3 position;
    uint32_t normal;
    uint32_t tangent;
    Vec2 uv;
    uint32_t color;
};
static_assert(sizeof(PackedCorner) == 32);

using PackedBones = std::array<uint16_t, 4>; // of a corner; low byte: joint, high byte: weight

class GeometryBuffer {
public:
    // Where a mesh lies; it makes room when it goes. Any thread may let go of it.
    class Place {
    public:
        Place() = default;
        Place(Place&& other) noexcept { *this = std::move(other); }
        Place& operator=(Place&& other) noexcept;
        ~Place();

        const GeometryBuffer& Buffer() const { return *buffer; }
        uint32_t FirstIndex() const { return firstIndex; }
        uint32_t IndexCount() const { return indexCount; }
        void MoveCorners(std::span<const PackedCorner> corners) const; // as many as lie there

    private:
        friend class GeometryBuffer;
        GeometryBuffer* buffer = nullptr; // none: nowhere
        uint32_t firstCorner = 0, cornerCount = 0;
        uint32_t firstIndex = 0, indexCount = 0;
    };
    // Bones: none, or of each corner.
    static Place Put(std::span<const PackedCorner> corners, std::span<const PackedBones> bones,
                     std::span<const uint32_t> indices);

    uint32_t Number() const { return number; }

    // Binds the corners and, from the instance buffer, so many vectors of each instance.
    void Bind(GLuint instances, size_t offset, int vectors) const;

private:
    class Room { // free ranges: where each begins, and how long it is
    public:
        explicit Room(uint32_t size) : ranges{{0, size}} {}
        bool Take(uint32_t count, uint32_t& first);
        void GiveBack(uint32_t first, uint32_t count);

    private:
        std::map<uint32_t, uint32_t> ranges;
    };

    GeometryBuffer(uint32_t bufferNumber, uint32_t corners, uint32_t indices, bool hasBones);
    bool Take(Place& place);

    uint32_t number;
    Room cornerRoom;
    Room indexRoom;
    Gpu::Buffer cornerBuffer;
    Gpu::Buffer boneBuffer; // most meshes have none
    Gpu::Buffer indexBuffer;
    Gpu::VertexArray vertexArray;
    mutable int enabledVectors = 0;
};
