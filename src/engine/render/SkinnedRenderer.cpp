#include "engine/render/SkinnedRenderer.h"

#include "engine/core/Members.h"
#include "engine/render/Collector.h"

KIND(SkinnedRenderer, MeshRenderer)
{
    FIELD(bones);
}

static const KeywordSet Skinned = Keyword("SKINNED");

// The first bone carries the rest along; a hand may reach a little beyond the mesh at rest.
Bounds SkinnedRenderer::WorldBounds() const
{
    const SceneObject* top = bones.empty() ? nullptr : bones.front().Get();
    if (!mesh || !top)
        return {};
    const Mat4 toWorld = top->ToWorld() * mesh->BindPoses().front();
    const Bounds rest = mesh->LocalBounds().Moved(toWorld);
    const Vec3 reach = rest.HalfSize() * 0.25f;
    return {rest.min - reach, rest.max + reach};
}

void SkinnedRenderer::Collect(Collector& collector)
{
    if (!mesh || bones.size() != mesh->BindPoses().size() || !CollectShape(collector, place, Skinned))
        return;
    place[0][0] = float(collector.data.BoneCount());
    for (size_t i = 0; i < bones.size(); ++i) {
        const SceneObject* bone = bones[i].Get();
        collector.data.AddBone(bone ? bone->ToWorld() * mesh->BindPoses()[i] : Mat4(0));
    }
}
