#include "world/InstancedTreeRenderer.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Collector.h"
#include "engine/render/Frustum.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"

#include <algorithm>
#include <cmath>

KIND(Dunmarrow::Streaming::InstancedTreeRenderer, Component)
{
    FIELD(targetCamera);
    FIELD(shadowDistance);
    FIELD(treeShadowDistance);
    FIELD(lodBiasMultiplier);
    FIELD(layer);
}

namespace Dunmarrow::Streaming {

Ref<InstancedTreeRenderer> InstancedTreeRenderer::Instance;
float InstancedTreeRenderer::Lod0DistanceOverride = -1;

struct InstancedTreeRenderer::Eye {
    Vec3 position;
    Frustum frustum;
    float detail; // the part of the picture's height that a metre takes at a distance of one
    float finest; // nearer trees are at their finest
    float shadows;
};

void InstancedTreeRenderer::OnEnabled()
{
    Instance = this;
    contextBegins = Renderer::ContextBegins().Add([this] { DrawForFrame(); });
}

void InstancedTreeRenderer::OnDisabled()
{
    Renderer::ContextBegins().Remove(contextBegins);
    if (Instance == this)
        Instance = nullptr;
}

void InstancedTreeRenderer::Register(std::shared_ptr<const TreeTileData> data)
{
    if (data && std::ranges::find(tiles, data) == tiles.end())
        tiles.push_back(std::move(data));
}

void InstancedTreeRenderer::Unregister(const std::shared_ptr<const TreeTileData>& data)
{
    if (std::erase(tiles, data) == 0)
        return;
    for (const TreeChunk& chunk : data->chunks)
        largestScales.erase(&chunk);
    buckets.clear(); // their meshes may go with it
    crowns.clear();
}

std::vector<Vec3> InstancedTreeRenderer::TreesAround(const Vec3& place, float metres) const
{
    std::vector<Vec3> found;
    for (const auto& tile : tiles)
        for (const TreeChunk& chunk : tile->chunks)
            if (chunk.bounds.SquareDistance(place) < metres * metres)
                for (const Mat4& tree : chunk.matrices)
                    if (glm::distance(Vec3(tree[3]), place) < metres)
                        found.emplace_back(tree[3]);
    return found;
}

void InstancedTreeRenderer::DrawForFrame()
{
    const Camera* wanted = targetCamera ? targetCamera.Get() : Camera::Main();
    if (tiles.empty() || !Visible)
        return;
    for (const Camera* camera : Renderer::Cameras())
        if (camera == wanted && camera->purpose == CameraPurpose::Game)
            Draw(*camera);
}

void InstancedTreeRenderer::Draw(const Camera& camera)
{
    for (auto& [look, trees] : buckets)
        trees.clear();
    shades.clear();
    LastVisibleTrees = 0;
    float shadows = shadowDistance > 0 ? shadowDistance : Quality::ShadowDistance();
    if (treeShadowDistance > 0)
        shadows = std::min(shadows, treeShadowDistance);
    const Light* sun = Light::Sun();
    if (!sun || !sun->throwsShadows || !camera.showsShadows)
        shadows = 0;
    const View view = camera.GetView();
    const float slope = std::tan(glm::radians(camera.fieldOfView / 2));
    const Eye eye{view.position, Frustum(view), Quality::LodBias() * lodBiasMultiplier / (2 * slope),
                  std::max(Lod0DistanceOverride, 0.0f), shadows};
    for (const auto& tile : tiles)
        for (const TreeChunk& chunk : tile->chunks)
            AddChunk(chunk, tile->prototypes[size_t(chunk.prototype)], eye);
    Submit(camera);
}

void InstancedTreeRenderer::AddChunk(const TreeChunk& chunk, const TreePrototype& prototype, const Eye& eye)
{
    const bool isInView = eye.frustum.Sees(chunk.bounds);
    const float distance = std::sqrt(chunk.bounds.SquareDistance(eye.position));
    const bool isNear = distance < eye.shadows;
    const bool throwsByProxy = isNear && prototype.shadowMesh;
    const bool throwsByLevel =
        isNear && !prototype.shadowMesh && std::ranges::any_of(prototype.lods, [](const TreeLodLevel& level) {
            return level.mesh && level.shadows != ShadowMode::Off;
        });
    if (!isInView && !throwsByProxy && !throwsByLevel)
        return;

    if (isInView)
        AddShade(chunk, prototype, eye);

    const auto largest = largestScales.try_emplace(&chunk, 1.0f);
    if (largest.second && !chunk.scales.empty())
        largest.first->second = std::ranges::max(chunk.scales);
    const size_t levels = prototype.lods.size();
    const float far = std::max(distance, 0.01f);
    if (!isNear && levels >= 2 && far >= eye.finest) { // a wood far away is all of one level
        const TreeLodLevel& last = prototype.lods.back();
        if (last.mesh && last.screenRelativeHeight <= 0 &&
            eye.detail * prototype.size * largest.first->second / far <
                prototype.lods[levels - 2].screenRelativeHeight) {
            Add(last, chunk.matrices, ShadowMode::Off);
            LastVisibleTrees += int32_t(chunk.matrices.size());
            return;
        }
    }
    for (size_t i = 0; i < chunk.matrices.size(); ++i)
        AddTree(chunk.matrices[i], i < chunk.scales.size() ? chunk.scales[i] : 1, prototype, eye,
                throwsByProxy, throwsByLevel);
}

// Trees that are too far away to throw a shadow stand on a dark patch, which grows as the shadow fades.
void InstancedTreeRenderer::AddShade(const TreeChunk& chunk, const TreePrototype& prototype, const Eye& eye)
{
    constexpr float Farthest = 130, FadesFrom = 0.85f; // metres; part of the way that shadows reach
    const float first = eye.shadows * FadesFrom;
    if (prototype.lods.empty() || !prototype.lods.front().mesh ||
        chunk.bounds.SquareDistance(eye.position) > Farthest * Farthest)
        return;
    const float crown = 2.8f * prototype.lods.front().mesh->LocalBounds().HalfSize().x;
    for (size_t i = 0; i < chunk.matrices.size(); ++i) {
        const Vec3 place(chunk.matrices[i][3]);
        const float distance = glm::distance(eye.position, place);
        const float size = crown * (i < chunk.scales.size() ? chunk.scales[i] : 1) *
                           std::min((distance - first) / (eye.shadows - first), 1.0f);
        if (size <= 0 || distance > Farthest || !eye.frustum.Sees(place, size))
            continue;
        const Vec2 rise = size * (i < chunk.slopes.size() ? chunk.slopes[i] : Vec2(0));
        shades.emplace_back(size, rise.x, 0, 0, 0, rise.y, size, 0, 0, 1, 0, 0, place.x, place.y + 0.05f,
                            place.z, 1);
    }
}

void InstancedTreeRenderer::AddTree(const Mat4& tree, float scale, const TreePrototype& prototype,
                                    const Eye& eye, bool throwsByProxy, bool throwsByLevel)
{
    const Vec3 place(tree[3]);
    const float distance = glm::distance(eye.position, place);
    const bool isNear = distance < eye.shadows;
    if (throwsByProxy && isNear && prototype.shadowMaterial.Count() > 0)
        for (size_t part = 0; part < prototype.shadowMesh->Parts().size(); ++part)
            buckets[{prototype.shadowMesh.get(), prototype.shadowMaterial.At(0).get(), part,
                     ShadowMode::ShadowsOnly}]
                .push_back(tree);

    const float size = scale * prototype.size;
    const bool isSeen = eye.frustum.Sees(place, size / 2);
    if (!isSeen && !(throwsByLevel && isNear))
        return;
    const float height = eye.detail * size / std::max(distance, 0.01f);
    const auto level = std::ranges::find_if(prototype.lods, [&](const TreeLodLevel& each) {
        return distance < eye.finest || each.screenRelativeHeight <= height;
    });
    if (level == prototype.lods.end() || !level->mesh)
        return;
    if (isSeen) {
        Add(*level, {&tree, 1}, distance > eye.shadows ? ShadowMode::Off : level->shadows);
        ++LastVisibleTrees;
    } else if (level->shadows != ShadowMode::Off) {
        Add(*level, {&tree, 1}, ShadowMode::ShadowsOnly);
    }
}

void InstancedTreeRenderer::Add(const TreeLodLevel& level, std::span<const Mat4> trees, ShadowMode mode)
{
    const size_t parts = std::min(level.mesh->Parts().size(), level.materials.Count());
    for (size_t part = 0; part < parts; ++part) {
        std::vector<Mat4>& bucket = buckets[{level.mesh.get(), level.materials.At(part).get(), part, mode}];
        bucket.insert(bucket.end(), trees.begin(), trees.end());
    }
}

void InstancedTreeRenderer::Submit(const Camera& camera)
{
    LastDrawCalls = 0;
    static const MaterialValues shade = [] {
        MaterialValues values;
        values.SetColor(PropertyId("_TintColor"), {0.10f, 0.20f, 0.30f, 0.75f});
        return values;
    }();
    if (!shades.empty())
        Renderer::DrawInstanced({.mesh = &Collector::Square(),
                                 .material = Material::Find("GroundPatch").get(),
                                 .matrices = shades,
                                 .layer = layer,
                                 .shadowMode = ShadowMode::Off,
                                 .values = &shade,
                                 .camera = &camera});
    for (const auto& [look, trees] : buckets) {
        const auto& [mesh, material, part, mode] = look;
        if (!material)
            continue;
        for (size_t first = 0; first < trees.size(); first += MaxBatch) {
            Renderer::DrawInstanced(
                {.mesh = mesh,
                 .part = part,
                 .material = material,
                 .matrices = std::span(trees).subspan(first, std::min(MaxBatch, trees.size() - first)),
                 .layer = layer,
                 .shadowMode = mode,
                 .receivesShadows = mode != ShadowMode::ShadowsOnly,
                 .values = &CrownOf(*mesh, *material),
                 .camera = &camera});
            ++LastDrawCalls;
        }
    }
}

// Leaves are shaded by where they are in the crown; flat ones take the whole of their picture.
const MaterialValues& InstancedTreeRenderer::CrownOf(const Mesh& mesh, const Material& material)
{
    static const PropertyId low("_CrownBoundsMin"), high("_CrownBoundsMax"), picture("_UVRect"),
        square("_QuadRect"), offset("_QuadOffsetX");
    constexpr Vec4 Whole(1, 1, 0, 0);
    const auto [entry, isNew] = crowns.try_emplace(&mesh);
    if (isNew) {
        entry->second.SetVector(low, Vec4(mesh.LocalBounds().min, 0));
        entry->second.SetVector(high, Vec4(mesh.LocalBounds().max, 1));
        if (material.Has(square)) {
            entry->second.SetVector(picture, Whole);
            entry->second.SetVector(square, Whole);
            entry->second.SetFloat(offset, 0);
        }
    }
    return entry->second;
}

}
