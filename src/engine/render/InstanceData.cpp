/*
 * Gathers one picture's instance rows, material values, bones and draw commands in ordinary
 * memory, then sends them to the graphics card in one go. Begin empties the lists and sets the
 * eye. Between BeginBatch calls come AddDraw, Add and AddInstances, which append to the lists'
 * ends, so one batch must be finished before the next begins. Upload has to follow the last
 * addition, and Show and Draw come after it.
 */
#include "engine/render/InstanceData.h"

InstanceData::InstanceData() : vectorBuffer(Gpu::MakeBuffer()), drawBuffer(Gpu::MakeBuffer()) {}

void InstanceData::Begin(const Vec3& newEye)
{
    eye = newEye;
    vectors.clear();
    draws.clear();
    bones.Clear();
    values.Clear();
}

// The matrix is indexed by column first, so a row is picked out of all four. Its last number is
// the place, from which the eye is taken away; Begin must therefore set the eye first.
static Vec4 RowOf(const Mat4& toWorld, int row, const Vec3& eye)
{
    return {toWorld[0][row], toWorld[1][row], toWorld[2][row], toWorld[3][row] - eye[row]};
}

void InstanceData::AddBones(std::span<const Mat4> toWorld)
{
    Vec4* vector = bones.Add(toWorld.size() * 3).data();
    for (const Mat4& bone : toWorld)
        for (int row = 0; row < 3; ++row)
            *vector++ = RowOf(bone, row, eye);
}

void InstanceData::Add(const Mat4& toWorld, const Shader& shader, std::span<const Vec4> materialValues)
{
    for (int row = 0; row < 3; ++row)
        vectors.push_back(RowOf(toWorld, row, eye));
    if (shader.ReadsValuesFromTexture()) {
        // The instance carries only the index of its first value in the texture, so the count is
        // read before the values go in.
        vectors.emplace_back(float(values.Count()), 0, 0, 0);
        values.Add(materialValues);
    } else {
        vectors.insert(vectors.end(), materialValues.begin(), materialValues.end());
    }
}

InstanceData::Batch InstanceData::BeginBatch(const GeometryBuffer& meshes) const
{
    return {&meshes, vectors.size(), uint32_t(draws.size()), 0};
}

void InstanceData::AddDraw(Batch& batch, uint32_t firstIndex, uint32_t indexCount)
{
    // Counts instances from the start of the batch: after draws of 4 and 2 instances, the third
    // begins at 6. The first of a batch begins at 0, whatever the batch before it holds.
    const uint32_t before = batch.draws > 0 ? draws.back().firstInstance + draws.back().instances : 0;
    draws.push_back({.indexCount = indexCount, .firstIndex = firstIndex, .firstInstance = before});
    ++batch.draws;
}

void InstanceData::Upload()
{
    bones.Upload();
    values.Upload();
    Gl::BindBuffer(GL_ARRAY_BUFFER, vectorBuffer);
    Gl::BufferData(GL_ARRAY_BUFFER, GLsizeiptr(vectors.size() * sizeof(Vec4)), vectors.data(),
                   GL_STREAM_DRAW);
    // Without this function the commands stay in memory, and Draw walks through them there.
    if (!Gl::MultiDrawElementsIndirect)
        return;
    Gl::BindBuffer(GL_DRAW_INDIRECT_BUFFER, drawBuffer);
    Gl::BufferData(GL_DRAW_INDIRECT_BUFFER, GLsizeiptr(draws.size() * sizeof(DrawCommand)), draws.data(),
                   GL_STREAM_DRAW);
}

void InstanceData::Show() const
{
    bones.Show();
    values.Show();
    if (Gl::MultiDrawElementsIndirect)
        Gl::BindBuffer(GL_DRAW_INDIRECT_BUFFER, drawBuffer);
}

void InstanceData::Draw(const Batch& batch, const Shader& shader) const
{
    // Three rows and the shader's own vectors; this must equal what Add appended for each
    // instance, or all later ones are read shifted.
    const int size = 3 + shader.VectorCount();
    const std::span<const DrawCommand> some = std::span(draws).subspan(batch.firstDraw, batch.draws);
    if (some.size() > 1 && Gl::MultiDrawElementsIndirect) {
        batch.meshes->Bind(vectorBuffer, batch.firstVector * sizeof(Vec4), size);
        Gpu::DrawMany(some, batch.firstDraw);
        return;
    }
    for (const DrawCommand& draw : some) {
        // With 5 vectors an instance, a batch from vector 100 and a draw from instance 4, reading
        // starts at vector 120.
        const size_t first = batch.firstVector + draw.firstInstance * size_t(size);
        batch.meshes->Bind(vectorBuffer, first * sizeof(Vec4), size);
        Gpu::DrawIndexed(draw.firstIndex, draw.indexCount, draw.instances);
    }
}
