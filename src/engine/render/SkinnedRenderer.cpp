/*
 * Hands the matrices of a mesh's bones to the collector: taken afresh from the skeleton or, while
 * the shape is kept, the last ones moved along with the object. Collect also notes how near and
 * how finely the cameras of a frame saw the mesh, which LatestSight reports.
 */
#include "engine/render/SkinnedRenderer.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Collector.h"

#include <glm/gtc/matrix_inverse.hpp>

KIND(SkinnedRenderer, MeshRenderer)
{
    FIELD(bones);
}

static const KeywordSet Skinned = Keyword("SKINNED");

void SkinnedRenderer::KeepShape(bool keeps)
{
    // With the list empty HasKept fails, so the next Collect takes the shape anew.
    if (!keeps)
        taken.clear();
    keepsShape = keeps;
}

void SkinnedRenderer::TakeShape(size_t count)
{
    taken.resize(count);
    for (size_t i = 0; i < count; ++i) {
        const SceneObject* bone = bones[i].Get();
        // The bind pose leads from the mesh at rest to the bone, and the bone leads to the world.
        // A missing bone gives zeros, which add nothing to a vertex.
        taken[i] = bone ? bone->ToWorld() * mesh->BindPoses()[i] : Mat4(0);
    }
    takenAt = Object().ToWorld();
}

bool SkinnedRenderer::HasKept(size_t count) const
{
    const bool hasRoom = glm::determinant(glm::mat3(takenAt)) != 0; // what grows from nothing has no way back
    // A level that needs more bones than were taken has them all taken again.
    return keepsShape && taken.size() >= count && hasRoom;
}

Mat4 SkinnedRenderer::MovedSince() const
{
    // Undoes where the object stood, then applies where it stands: if it went from x = 2 to x = 5
    // without turning, the shape shifts by 3.
    return Object().ToWorld() * glm::affineInverse(takenAt);
}

// The first bone carries the rest along; a hand may reach a little beyond the mesh at rest.
Bounds SkinnedRenderer::WorldBounds() const
{
    const SceneObject* top = bones.empty() ? nullptr : bones.front().Get();
    if (!mesh || !top)
        return {};
    const Mat4 toWorld =
        HasKept(1) ? MovedSince() * taken.front() : top->ToWorld() * mesh->BindPoses().front();
    const Bounds rest = mesh->LocalBounds().Moved(toWorld);
    const Vec3 reach = rest.HalfSize() * 0.25f;
    return {rest.min - reach, rest.max + reach};
}

void SkinnedRenderer::Collect(Collector& collector)
{
    // Bones and bind poses are read with the same index, so their counts must agree.
    if (!mesh || bones.size() != mesh->BindPoses().size())
        return;
    const Mesh* level = CollectShape(collector, place, Skinned);
    if (!level)
        return;
    const size_t ofShadow = levels.empty() ? 0 : levels.front().mesh->BoneCount();
    const size_t count = std::min(std::max(level->BoneCount(), ofShadow), bones.size());
    // The count before adding is the index of this mesh's first bone, 40 if 40 are there already,
    // so it must be read before AddBones.
    place[0][0] = float(collector.data.BoneCount());
    if (HasKept(count)) {
        const Mat4 moved = MovedSince();
        Borrowed<Mat4> places;
        for (size_t i = 0; i < count; ++i)
            places->push_back(moved * taken[i]);
        collector.data.AddBones(*places);
    } else {
        TakeShape(count);
        collector.data.AddBones(taken);
    }
    // The first camera of a frame starts the sight over; later ones keep the shortest distance and
    // whether the finest mesh was seen at all.
    if (std::exchange(seenInFrame, Clock::FrameCount()) != Clock::FrameCount())
        sight = {};
    const float distance = collector.GetView().DetailDistance(WorldBounds().Center());
    sight = {std::min(sight.distance, distance), sight.hasDetails || level == mesh.get()};
}

std::span<const Ref<SceneObject>> SkinnedRenderer::DetailBones() const
{
    const size_t needed = levels.empty() ? bones.size() : levels.front().mesh->BoneCount();
    // If the first simpler level needs 20 of 60 bones, the last 40 are returned; without simpler
    // levels, none.
    return std::span(bones).subspan(std::min(needed, bones.size()));
}

SkinnedRenderer::Sight SkinnedRenderer::LatestSight() const
{
    // The frame before counts too, for callers that ask before this frame's Collect.
    return seenInFrame >= Clock::FrameCount() - 1 ? sight : Sight();
}
