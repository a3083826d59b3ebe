#include "engine/render/DrawList.h"

#include <algorithm>
#include <bit>

void DrawList::Clear()
{
    items.clear();
    places.clear();
    batches.clear();
}

static uint64_t LookOf(const DrawList::Thing& thing)
{
    return thing.material->Look() ^ uint64_t(thing.keywords) << 16;
}
static uint64_t ShapeOf(const DrawList::Thing& thing)
{
    return uint64_t(thing.mesh->Number()) << 16 | (thing.part & 0xFFFF);
}

void DrawList::Add(const Thing& thing)
{
    uint64_t first = LookOf(thing);
    if (order == Order::BackToFront) // positive floats sort like integers
        first = ~uint64_t(std::bit_cast<uint32_t>(std::max(thing.distance, 0.0f)));
    places.push_back({first, ShapeOf(thing), uint32_t(items.size())});
    items.push_back(thing);
}

static void WriteInstances(const DrawList::Thing& thing, std::vector<Vec4>& instances)
{
    const std::span<const Vec4> shared = thing.material->Packed();
    const size_t stride = 3 + shared.size();
    size_t at = instances.size();
    instances.resize(at + stride * thing.matrices.size());
    for (const Mat4& matrix : thing.matrices) {
        for (int row = 0; row < 3; ++row)
            instances[at + size_t(row)] = {matrix[0][row], matrix[1][row], matrix[2][row], matrix[3][row]};
        std::copy(shared.begin(), shared.end(), instances.begin() + ptrdiff_t(at) + 3);
        if (thing.values)
            thing.values->Pack(thing.material->GetShader(), std::span(instances).subspan(at + 3));
        at += stride;
    }
}

void DrawList::Prepare(std::vector<Vec4>& instances)
{
    std::sort(places.begin(), places.end(), [](const Place& left, const Place& right) {
        return left.first != right.first ? left.first < right.first : left.second < right.second;
    });
    for (const Place& place : places) {
        const Thing& thing = items[place.item];
        const bool continues = !batches.empty() && LookOf(*batches.back().thing) == LookOf(thing) &&
                               ShapeOf(*batches.back().thing) == place.second;
        if (!continues)
            batches.push_back({&thing, instances.size() * sizeof(Vec4), 0});
        batches.back().instances += uint32_t(thing.matrices.size());
        WriteInstances(thing, instances);
    }
}

void DrawList::Draw(GLuint instanceBuffer) const
{
    for (const Batch& batch : batches) {
        const Thing& thing = *batch.thing;
        Shader& shader = thing.material->GetShader();
        const KeywordSet keywords = thing.material->Keywords() | ShaderGlobals::Keywords() | thing.keywords;
        if (!shader.Program(keywords).Use() && !Shader::StandIn().Program(keywords).Use())
            continue;
        thing.material->BindTextures();
        Gpu::SetState(shader.State());
        thing.mesh->Bind(instanceBuffer, batch.offset, shader.VectorCount());

        if (thing.part == WholeMesh) {
            Gpu::DrawIndexed(0, uint32_t(thing.mesh->Data().indices.size()), batch.instances);
        } else {
            const MeshPart& part = thing.mesh->Parts()[thing.part];
            Gpu::DrawIndexed(part.firstIndex, part.indexCount, batch.instances);
        }
    }
}
