// What the things of one picture carry beside their meshes, sent to the graphics card at once: where each
// stands, the values of its material, its bones; and the draws themselves, as the card reads them.
#pragma once

#include "engine/render/GeometryBuffer.h"
#include "engine/render/Shader.h"
#include "engine/render/VectorTexture.h"

class InstanceData {
public:
    InstanceData();

    void Begin(const Vec3& newEye); // empty; shaders measure places from the eye
    void Upload();

    uint32_t BoneCount() const { return bones.Count() / 3; }
    void AddBones(std::span<const Mat4> toWorld);
    void Add(const Mat4& toWorld, const Shader& shader, std::span<const Vec4> materialValues);

    // Draws of the same look, whose meshes share a buffer. Their instances follow each other.
    struct Batch {
        const GeometryBuffer* meshes;
        size_t firstVector;
        uint32_t firstDraw;
        uint32_t draws;
    };
    Batch BeginBatch(const GeometryBuffer& meshes) const;
    void AddDraw(Batch& batch, uint32_t firstIndex, uint32_t indexCount);
    void AddInstances(uint32_t count) { draws.back().instances += count; } // to the latest draw

    void Show() const; // to the shaders, before they are used
    void Draw(const Batch& batch, const Shader& shader) const;

private:
    Vec3 eye{0, 0, 0};
    std::vector<Vec4> vectors;
    std::vector<DrawCommand> draws;
    VectorTexture bones{"_Bones"};
    VectorTexture values{"_Values"};
    Gpu::Buffer vectorBuffer;
    Gpu::Buffer drawBuffer;
};
