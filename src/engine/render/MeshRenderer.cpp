#include "engine/render/MeshRenderer.h"

#include "engine/core/Members.h"
#include "engine/render/Collector.h"
#include "engine/render/Quality.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>

RECORD(DetailLevel)
{
    FIELD(mesh);
    FIELD(from);
}

KIND(MeshRenderer, Drawable)
{
    FIELD(mesh);
    FIELD(levels);
    FIELD(plain);
    FIELD(vanishes);
    FIELD(detailOf);
}

Bounds MeshRenderer::WorldBounds() const
{
    if (mesh && (boundsMesh != mesh->Number() || boundsPose != Object().PoseVersion())) {
        bounds = mesh->LocalBounds().Moved(Object().ToWorld());
        boundsMesh = mesh->Number();
        boundsPose = Object().PoseVersion();
    }
    return bounds;
}

// A street is as near as its near end.
static float DistanceTo(const Bounds& bounds, const View& view)
{
    constexpr float Large = 20;
    const float beyond = std::max(glm::length(bounds.HalfSize()) - Large, 0.0f);
    return std::max(view.DetailDistance(bounds.Center()) - beyond, 0.0f);
}

// It rises out of the ground, or it would pop up before whoever drives there. Rows of hedges stay closed.
static float HeightBeforeItVanishes(float vanishes, float distance)
{
    constexpr float Part = 0.15f; // of the way to there
    const float left = vanishes - distance / Quality::LodBias();
    return vanishes > 0 ? std::min(left / (Part * vanishes), 1.0f) : 1;
}

const Mesh* MeshRenderer::LevelFor(const View& view) const
{
    const Mesh* level = mesh.get();
    const float distance = DistanceTo(WorldBounds(), view) / Quality::LodBias();
    if (vanishes > 0 && distance >= vanishes)
        return nullptr;
    if (plain.mesh && distance >= plain.from * Quality::DetailReach())
        level = plain.mesh.get();
    for (const DetailLevel& simpler : levels)
        if (distance >= simpler.from)
            level = simpler.mesh.get();
    return level;
}

// One level simpler than what throws it; small things, and all at low quality, throw that of the simplest.
const Mesh* MeshRenderer::ShadowOf(const Mesh* level) const
{
    constexpr float Small = 0.6f;
    const Vec3 half = WorldBounds().HalfSize();
    if (!levels.empty() && (Quality::Level() == 0 || std::max({half.x, half.y, half.z}) < Small))
        return levels.back().mesh.get();
    for (size_t i = 0; i < levels.size(); ++i)
        if (levels[i].mesh.get() == level)
            return levels[std::min(i + 1, levels.size() - 1)].mesh.get();
    return levels.empty() ? level : levels.front().mesh.get();
}

const Mesh* MeshRenderer::CollectShape(Collector& collector, const Mat4& toWorld, KeywordSet keywords)
{
    const MeshRenderer* whole = detailOf.Get();
    if (whole && !whole->IsAtItsFinest(whole->LevelFor(collector.GetView())))
        return nullptr;
    const Mesh* level = LevelFor(collector.GetView());
    if (!level)
        return nullptr;
    const Mesh* shadow = whole ? nullptr : ShadowOf(level);
    const float height = HeightBeforeItVanishes(vanishes, DistanceTo(WorldBounds(), collector.GetView()));
    const Mat4& place = height < 1 ? collector.Keep(glm::scale(toWorld, Vec3(1, height, 1))) : toWorld;
    return collector.Add(*this, {level, shadow, &place, WorldBounds(), keywords});
}

void MeshRenderer::Collect(Collector& collector)
{
    if (mesh)
        CollectShape(collector, Object().ToWorld(), 0);
}
