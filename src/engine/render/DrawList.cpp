#include "engine/render/DrawList.h"

#include <algorithm>
#include <bit>

void DrawList::Clear()
{
    items.clear();
    places.clear();
    batches.clear();
}

static uint64_t LookOf(const DrawList::Item& item)
{
    return item.material->Look() ^ uint64_t(item.keywords) << 16;
}
static uint64_t ShapeOf(const DrawList::Item& item)
{
    return uint64_t(item.mesh->Number()) << 16 | (item.part & 0xFFFF);
}

void DrawList::Add(const Item& item)
{
    uint64_t first = LookOf(item);
    if (order == Order::BackToFront) // positive floats sort like integers
        first = ~uint64_t(std::bit_cast<uint32_t>(std::max(item.distance, 0.0f)));
    places.push_back({first, ShapeOf(item), uint32_t(items.size())});
    items.push_back(item);
}

static void WriteInstances(const DrawList::Item& item, const Vec3& eye, std::vector<Vec4>& instances)
{
    const std::span<const Vec4> shared = item.material->Packed();
    const size_t stride = 3 + shared.size();
    const Shader& shader = item.material->GetShader();
    const Shader::ValueSlot* each = item.each.empty() ? nullptr : shader.FindValue(item.eachName);
    size_t at = instances.size();
    instances.resize(at + stride * item.matrices.size());
    for (size_t i = 0; i < item.matrices.size(); ++i, at += stride) {
        const Mat4& matrix = item.matrices[i];
        for (int row = 0; row < 3; ++row)
            instances[at + size_t(row)] = {matrix[0][row], matrix[1][row], matrix[2][row],
                                           matrix[3][row] - eye[row]};
        const std::span<Vec4> vectors = std::span(instances).subspan(at + 3, shared.size());
        std::ranges::copy(shared, vectors.begin());
        if (item.values)
            item.values->Pack(shader, vectors);
        if (each)
            PackValue(*each, item.each[i], vectors);
    }
}

void DrawList::Prepare(const Vec3& eye, std::vector<Vec4>& instances)
{
    std::ranges::sort(places, [](const Place& left, const Place& right) {
        return left.first != right.first ? left.first < right.first : left.second < right.second;
    });
    for (const Place& place : places) {
        const Item& item = items[place.item];
        const bool continues = !batches.empty() && LookOf(*batches.back().item) == LookOf(item) &&
                               ShapeOf(*batches.back().item) == place.second;
        if (!continues)
            batches.push_back({&item, instances.size() * sizeof(Vec4), 0});
        batches.back().instances += uint32_t(item.matrices.size());
        WriteInstances(item, eye, instances);
    }
}

void DrawList::Draw(GLuint instanceBuffer, int pass) const
{
    for (const Batch& batch : batches) {
        const Item& item = *batch.item;
        Shader& shader = item.material->GetShader();
        const KeywordSet keywords = item.material->Keywords() | ShaderGlobals::Keywords() | item.keywords;
        if (!shader.Program(keywords, pass).Use() && !Shader::StandIn().Program(keywords).Use())
            continue;
        item.material->BindTextures();
        Gpu::SetState(shader.State(pass));
        item.mesh->Bind(instanceBuffer, batch.offset, shader.VectorCount());

        if (item.part == WholeMesh) {
            Gpu::DrawIndexed(0, uint32_t(item.mesh->Data().indices.size()), batch.instances);
        } else {
            const MeshPart& part = item.mesh->Parts()[item.part];
            Gpu::DrawIndexed(part.firstIndex, part.indexCount, batch.instances);
        }
    }
}
