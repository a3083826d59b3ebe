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
static uint64_t ShapeOf(const DrawList::Item& item) // meshes of one buffer follow each other
{
    return uint64_t(item.mesh->Place().Buffer().Number()) << 56 | uint64_t(item.mesh->Number()) << 16 |
           (item.part & 0xFFFF);
}

void DrawList::Add(const Item& item)
{
    uint64_t first = LookOf(item);
    if (order == Order::BackToFront) // positive floats sort like integers
        first = ~uint64_t(std::bit_cast<uint32_t>(std::max(item.distance, 0.0f)));
    places.push_back({first, ShapeOf(item), uint32_t(items.size())});
    items.push_back(item);
}

static void AddInstances(const DrawList::Item& item, InstanceData& data)
{
    static std::vector<Vec4> own;
    const Shader& shader = item.material->GetShader();
    std::span<const Vec4> values = item.material->Packed();
    const Shader::ValueSlot* each = item.each.empty() ? nullptr : shader.FindValue(item.eachName);
    if (item.values || each) {
        own.assign(values.begin(), values.end());
        if (item.values)
            item.values->Pack(shader, own);
        values = own;
    }
    for (size_t i = 0; i < item.matrices.size(); ++i) {
        if (each)
            PackValue(*each, item.each[i], own);
        data.Add(item.matrices[i], shader, values);
    }
    data.AddInstances(uint32_t(item.matrices.size()));
}

void DrawList::Prepare(InstanceData& data)
{
    std::ranges::sort(places, [](const Place& left, const Place& right) {
        return left.first != right.first ? left.first < right.first : left.second < right.second;
    });
    const Item* previous = nullptr;
    for (const Place& place : places) {
        const Item& item = items[place.item];
        const GeometryBuffer::Place& mesh = item.mesh->Place();
        const bool looksAlike =
            previous && LookOf(*previous) == LookOf(item) && batches.back().draws.meshes == &mesh.Buffer();
        if (!looksAlike)
            batches.push_back({&item, data.BeginBatch(mesh.Buffer())});
        if (!looksAlike || ShapeOf(*previous) != place.second) {
            const std::vector<MeshPart>& parts = item.mesh->Parts();
            const MeshPart part =
                item.part == WholeMesh ? MeshPart{0, mesh.IndexCount(), ""} : parts[item.part];
            data.AddDraw(batches.back().draws, mesh.FirstIndex() + part.firstIndex, part.indexCount);
        }
        AddInstances(item, data);
        previous = &item;
    }
}

void DrawList::Draw(const InstanceData& data, int pass) const
{
    data.Show();
    for (const Batch& batch : batches) {
        const Item& item = *batch.item;
        Shader& shader = item.material->GetShader();
        const KeywordSet keywords = item.material->Keywords() | ShaderGlobals::Keywords() | item.keywords;
        if (!shader.Program(keywords, pass).Use() && !Shader::StandIn().Program(keywords).Use())
            continue;
        item.material->BindTextures();
        Gpu::SetState(shader.State(pass));
        data.Draw(batch.draws, shader);
    }
}
