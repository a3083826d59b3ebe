#include "world/Grass.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "world/CellStreamer.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

using namespace Dunmarrow::Streaming;

RECORD(GrassKind)
{
    FIELD(ground);
    FIELD(mesh);
    FIELD(materials);
    FIELD(apart);
    FIELD(wide);
    FIELD(atEdge);
}

KIND(Grass, Component)
{
    FIELD(kinds);
    FIELD(reach);
}

namespace {

constexpr float PatchSize = 8;
constexpr float Highest = 1;            // of a tuft
constexpr int FramesForPatch = 10;      // until the next one is looked after
constexpr size_t PatchesForOne = 8;     // missing ones, for each more in a frame: who is fast outruns one
constexpr size_t PatchesInTheDark = 10; // in a frame, while the player's eyes are closed after a leap

// From 0 to 1, always the same for a place and a purpose.
float Chance(int x, int z, uint32_t purpose)
{
    uint32_t bits = uint32_t(x) * 0x9E3779B1u ^ uint32_t(z) * 0x85EBCA77u ^ purpose * 0xC2B2AE3Du;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    bits = (bits ^ bits >> 12) * 0x297A2D39u;
    return float(bits >> 8) / float(1 << 24);
}

// How high a triangle lies at a point of the map, or nothing beside it.
std::optional<float> HeightOn(const std::array<Vec3, 3>& corners, const Vec2& point)
{
    const auto area = [](const Vec2& a, const Vec2& b) { return a.x * b.y - a.y * b.x; };
    std::array<Vec2, 3> to;
    for (size_t i = 0; i < 3; ++i)
        to[i] = Vec2(corners[i].x, corners[i].z) - point;
    const std::array<float, 3> share{area(to[1], to[2]), area(to[2], to[0]), area(to[0], to[1])};
    const float whole = share[0] + share[1] + share[2];
    float height = 0;
    for (size_t i = 0; i < 3; ++i) {
        if (share[i] * whole <= 0)
            return std::nullopt;
        height += corners[i].y * share[i] / whole;
    }
    return height;
}

Vec2 SlopeOf(const std::array<Vec3, 3>& corners)
{
    const Vec3 normal = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
    return std::abs(normal.y) > 0.0001f ? Vec2(-normal.x, -normal.z) / normal.y : Vec2(0);
}

using Triangle = std::array<Vec3, 3>;

struct Sheet { // all of one material in a piece of the ground that may count for a patch
    std::vector<Triangle> triangles;

    bool Covers(const Vec2& point) const
    {
        return std::ranges::any_of(triangles,
                                   [&](const Triangle& each) { return HeightOn(each, point).has_value(); });
    }
};

constexpr float BehindEdge = 0.7f; // metres

// Whether there is as much of the same ground around it as it needs, or as little. A line on the road is no
// edge: behind it the road goes on.
bool Fits(const GrassKind& kind, const Sheet& sheet, const Vec2& point)
{
    if (kind.wide <= 0)
        return true;
    static constexpr std::array<Vec2, 4> ways{Vec2(1, 0), Vec2(-1, 0), Vec2(0, 1), Vec2(0, -1)};
    return std::ranges::any_of(ways, [&](const Vec2& way) {
               return !sheet.Covers(point + way * kind.wide) &&
                      (!kind.atEdge || !sheet.Covers(point + way * (kind.wide + BehindEdge)));
           }) == kind.atEdge;
}

}

void Grass::OnEnabled()
{
    contextBegins = Renderer::ContextBegins().Add([this] { DrawForFrame(); });
}

void Grass::OnStarted()
{
    for (MeshCollider* collider : Object().GetAllBelow<MeshCollider>())
        if (const auto look = collider->Get<MeshRenderer>(); look && look->mesh && collider->mesh)
            ground.push_back({collider, look->mesh->Parts(), look->WorldBounds()});
}

void Grass::OnDisabled()
{
    Renderer::ContextBegins().Remove(contextBegins);
    patches.clear();
}

void Grass::DrawForFrame()
{
    const float far = Quality::Level() == 2 ? reach * 1.25f : reach;
    for (const Camera* camera : Renderer::Cameras())
        if (Quality::Level() > 0 && camera == Camera::Main() && camera->purpose == CameraPurpose::Game)
            Draw(*camera, far);
}

size_t Grass::PatchesDue(size_t missing) const
{
    if (const Ref<CellStreamer>& streamer = CellStreamer::Active; streamer && streamer->IsTeleporting())
        return std::min(missing, PatchesInTheDark);
    return patches.empty() ? missing : std::min(missing, 1 + missing / PatchesForOne);
}

// One after the other, the nearest first.
void Grass::GrowMissing(const Vec3& eye, GridPlace first, int32_t across)
{
    const std::pair area(first, across);
    if (complete == area && !patches.empty())
        return;
    std::vector<std::pair<float, GridPlace>> missing; // by distance
    for (int32_t x = first.x; x < first.x + across; ++x)
        for (int32_t z = first.z; z < first.z + across; ++z)
            if (!patches.contains({x, z})) {
                const Vec2 middle = (Vec2(x, z) + 0.5f) * PatchSize;
                missing.emplace_back(glm::distance(middle, Vec2(eye.x, eye.z)), GridPlace{x, z});
            }
    const size_t due = PatchesDue(missing.size());
    complete.reset();
    if (due == missing.size())
        complete = area;
    std::ranges::partial_sort(missing, missing.begin() + ptrdiff_t(due), {},
                              &std::pair<float, GridPlace>::first);
    for (const auto& [distance, at] : std::span(missing).first(due))
        patches.emplace(at, GrownAt(at));
}

void Grass::Draw(const Camera& camera, float far)
{
    const View view = camera.GetView();
    const Frustum frustum(view);
    const float grown = far + PatchSize; // a row that comes late isn't in sight yet
    const GridPlace first{int32_t(std::floor((view.position.x - grown) / PatchSize)),
                          int32_t(std::floor((view.position.z - grown) / PatchSize))};
    const int32_t across = int32_t(std::ceil(2 * grown / PatchSize)) + 1;
    std::erase_if(patches, [&](const auto& each) {
        const GridPlace& at = each.first;
        return at.x < first.x - 1 || at.z < first.z - 1 || at.x > first.x + across || at.z > first.z + across;
    });

    GrowAgain();

    GrowMissing(view.position, first, across);
    std::vector<const Patch*> seen;
    for (int32_t x = first.x; x < first.x + across; ++x)
        for (int32_t z = first.z; z < first.z + across; ++z) {
            const auto entry = patches.find({x, z});
            if (entry == patches.end())
                continue;
            const Bounds& bounds = entry->second.bounds;
            if (bounds.SquareDistance(view.position) < far * far && frustum.Sees(bounds))
                seen.push_back(&entry->second);
        }

    for (size_t kind = 0; kind < kinds.size(); ++kind) {
        matrices.clear();
        for (const Patch* patch : seen)
            for (const auto& [tuft, slope] : patch->tufts[kind]) {
                const float distance = glm::distance(tuft, view.position);
                if (distance >= far)
                    continue;
                const int x = int(tuft.x * 64), z = int(tuft.z * 64);
                const float turn = 2 * glm::pi<float>() * Chance(x, z, 1);
                // Towards the end they grow smaller, so that none pops up.
                const float size = (0.7f + 0.6f * Chance(x, z, 2)) * std::min(3 * (1 - distance / far), 1.0f);
                const float sine = size * std::sin(turn), cosine = size * std::cos(turn);
                matrices.emplace_back(cosine, cosine * slope.x - sine * slope.y, -sine, 0, 0, size, 0, 0,
                                      sine, sine * slope.x + cosine * slope.y, cosine, 0, tuft.x, tuft.y,
                                      tuft.z, 1);
            }
        if (!matrices.empty() && kinds[kind].mesh && kinds[kind].materials.Count() > 0)
            Renderer::DrawInstanced({.mesh = kinds[kind].mesh.get(),
                                     .material = kinds[kind].materials.At(0).get(),
                                     .matrices = matrices,
                                     .shadowMode = ShadowMode::Off,
                                     .camera = &camera});
    }
}

// One after the other: buildings come and go.
void Grass::GrowAgain()
{
    if (patches.empty() || ++framesSince < FramesForPatch)
        return;
    framesSince = 0;
    auto next = patches.upper_bound(latestGrown);
    if (next == patches.end())
        next = patches.begin();
    latestGrown = next->first;
    next->second = GrownAt(next->first);
}

Grass::Patch Grass::GrownAt(GridPlace at) const
{
    const Vec3 corner(float(at.x) * PatchSize, 0, float(at.z) * PatchSize);
    Patch patch{.tufts = std::vector<std::vector<Tuft>>(kinds.size()),
                .bounds = {corner, corner + Vec3(PatchSize, 0, PatchSize)}};
    for (const Piece& piece : ground)
        if (piece.collider && piece.bounds.min.x <= patch.bounds.max.x &&
            piece.bounds.max.x >= patch.bounds.min.x && piece.bounds.min.z <= patch.bounds.max.z &&
            piece.bounds.max.z >= patch.bounds.min.z)
            Grow(patch, piece);
    float low = std::numeric_limits<float>::max(), high = std::numeric_limits<float>::lowest();
    for (const std::vector<Tuft>& tufts : patch.tufts)
        for (const Tuft& tuft : tufts) {
            low = std::min(low, tuft.place.y);
            high = std::max(high, tuft.place.y + Highest);
        }
    patch.bounds.min.y = low;
    patch.bounds.max.y = high;
    if (low < high)
        ClearCovered(patch);
    return patch;
}

void Grass::Renew()
{
    for (Grass* each : Find::All<Grass>())
        each->patches.clear();
}

// None grows through floors, yards and hedges.
void Grass::ClearCovered(Patch& patch) const
{
    std::array<Collider*, 64> found;
    const size_t count =
        Physics::OverlapBox(patch.bounds.Center(), patch.bounds.HalfSize(), Quat(1, 0, 0, 0), found);
    for (const Collider* collider : std::span(found).first(count)) {
        if (collider->Object().Parent() == &Object())
            continue;
        const Bounds bounds = collider->WorldBounds();
        const float above = bounds.max.y + 0.1f;
        for (std::vector<Tuft>& tufts : patch.tufts)
            std::erase_if(tufts, [&](const Tuft& each) {
                const Vec3& tuft = each.place;
                RayHit hit;
                return tuft.x > bounds.min.x && tuft.x < bounds.max.x && tuft.z > bounds.min.z &&
                       tuft.z < bounds.max.z && above > tuft.y &&
                       Physics::RayAgainst(*collider, Vec3(tuft.x, above, tuft.z), -Space::Up, above - tuft.y,
                                           hit);
            });
    }
}

static Sheet SheetBetween(const Vec3& from, const Vec3& to, const MeshCollider& ground, const MeshPart& part)
{
    const Vec3 place = ground.Object().Position();
    const std::vector<Vec3>& corners = ground.mesh->Corners();
    const std::vector<uint32_t>& indices = ground.mesh->Indices();
    Sheet sheet;
    for (uint32_t i = part.firstIndex; i < part.firstIndex + part.indexCount; i += 3) {
        const Triangle triangle{corners[indices[i]] + place, corners[indices[i + 1]] + place,
                                corners[indices[i + 2]] + place};
        const Bounds around = Bounds::Around(triangle);
        if (around.min.x <= to.x && around.max.x >= from.x && around.min.z <= to.z && around.max.z >= from.z)
            sheet.triangles.push_back(triangle);
    }
    return sheet;
}

// Where a tuft of that kind may stand on the triangle, within the patch.
template <class Do>
static void ForEachPlaceOn(const Triangle& triangle, const Bounds& patch, float apart, uint32_t kind,
                           Do action)
{
    const Bounds around = Bounds::Around(triangle);
    const Vec3 low = glm::max(around.min, patch.min), high = glm::min(around.max, patch.max);
    if (low.x > high.x || low.z > high.z)
        return;
    for (int x = int(std::floor(low.x / apart)) - 1; float(x) * apart <= high.x; ++x)
        for (int z = int(std::floor(low.z / apart)) - 1; float(z) * apart <= high.z; ++z) {
            const Vec2 point =
                Vec2(float(x) + Chance(x, z, 3 + kind), float(z) + Chance(x, z, 30 + kind)) * apart;
            if (point.x < patch.min.x || point.x >= patch.max.x || point.y < patch.min.z ||
                point.y >= patch.max.z)
                continue;
            if (const std::optional<float> height = HeightOn(triangle, point))
                action(point, *height);
        }
}

void Grass::Grow(Patch& patch, const Piece& piece) const
{
    for (size_t i = 0; i < kinds.size(); ++i) {
        const GrassKind& kind = kinds[i];
        const Vec3 beside(kind.wide > 0 ? kind.wide + BehindEdge : 0);
        for (const MeshPart& part : piece.parts) {
            if (part.material != kind.ground)
                continue;
            const Sheet sheet =
                SheetBetween(patch.bounds.min - beside, patch.bounds.max + beside, *piece.collider, part);
            for (const Triangle& triangle : sheet.triangles)
                ForEachPlaceOn(
                    triangle, patch.bounds, kind.apart, uint32_t(i), [&](const Vec2& point, float height) {
                        if (Fits(kind, sheet, point))
                            patch.tufts[i].push_back({{point.x, height, point.y}, SlopeOf(triangle)});
                    });
        }
    }
}
