#include "engine/render/Collector.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Quality.h"

#include <algorithm>

static const KeywordSet NoShadows = Keyword("NO_SHADOWS"), Backdrop = Keyword("BACKDROP");

const Mesh& Collector::Square()
{
    static const std::shared_ptr<Mesh> square = Mesh::Make(MakeQuad());
    return *square;
}

const Mat4& DrawLists::Keep(const Mat4& place)
{
    if (placeCount == places.size())
        places.emplace_back();
    return places[placeCount++] = place;
}

void DrawLists::Clear()
{
    placeCount = 0;
    for (DrawList& list : shadows)
        list.Clear();
    opaque.Clear();
    stains.Clear();
    transparent.Clear();
}

Collector::Collector(DrawLists& drawLists, InstanceData& instanceData, const View& cameraView,
                     uint32_t layerMask, const ShadowMap* shadowMap)
    : data(instanceData), lists(drawLists), view(cameraView), layers(layerMask), frustum(cameraView),
      shadow(*Material::Find("Shadow")), shadowOfLeaves(*Material::Find("ShadowOfLeaves"))
{
    if (!shadowMap)
        return;
    toSun = -shadowMap->Cascade(0).Forward();
    for (int i = ShadowMap::Cascades - 1; i >= 0; --i) { // the largest first
        const View& cascade = shadowMap->Cascade(i);
        cascades[size_t(i)].emplace(cascade);
        const Vec3 half(cascade.slope, cascade.far / 2), middle = cascade.position - toSun * half.z;
        if (aroundCascades.w < 0)
            aroundCascades = Vec4(middle, 0);
        aroundCascades.w =
            std::max(aroundCascades.w, glm::distance(middle, Vec3(aroundCascades)) + glm::length(half));
    }
}

// A cascade is a ball around the view, and half of it lies beside the picture or behind the eyes. What stands
// there counts only if its shadow, which ends on the ground below it, reaches into the picture.
bool Collector::MaySeeShadow(const Vec3& center, float radius, float height) const
{
    constexpr float Deeper = 3; // metres that the ground may fall
    const float reach = (height + Deeper) / std::max(toSun.y, 0.1f) / 2;
    return frustum.Sees(center - toSun * reach, radius + reach);
}

bool Collector::MaySee(const Vec4& ball, const Drawable& drawable) const
{
    const Vec3 center(ball);
    if (frustum.Sees(center, ball.w, false) && (frustum.Sees(center, ball.w) || drawable.isBackdrop))
        return true;
    if (glm::distance(center, Vec3(aroundCascades)) > ball.w + aroundCascades.w)
        return false;
    return std::ranges::any_of(cascades, [&](const std::optional<Frustum>& cascade) {
        return cascade && cascade->Sees(center, ball.w);
    });
}

const Mesh* Collector::Add(Drawable& drawable, const Shape& shape)
{
    if (!Shows(drawable.Object().Layer()))
        return nullptr;
    const bool throwsShadow = AddShadows(drawable, shape);
    if (drawable.shadowMode == ShadowMode::ShadowsOnly || !shape.mesh->IsReady() ||
        !frustum.Sees(shape.bounds, !drawable.isBackdrop))
        return throwsShadow ? shape.shadow : nullptr;

    DrawList::Item item{.mesh = shape.mesh,
                        .values = drawable.values.IsEmpty() ? nullptr : &drawable.values,
                        .matrices = {shape.toWorld, 1},
                        .distance = glm::dot(shape.bounds.Center() - view.position, view.Forward()),
                        .keywords = shape.keywords | (drawable.receivesShadows ? 0 : NoShadows) |
                                    (drawable.isBackdrop ? Backdrop : 0)};
    const size_t parts = std::min(shape.mesh->Parts().size(), drawable.materials.Count());
    for (; item.part < parts; ++item.part) {
        item.material = drawable.materials.At(item.part).get();
        if (item.material && shape.mesh->Parts()[item.part].indexCount > 0)
            AddVisible(item);
    }
    return shape.mesh;
}

// The whole mesh is one draw, unless some of it is glass.
bool Collector::AddShadows(const Drawable& drawable, const Shape& shape)
{
    if (drawable.shadowMode == ShadowMode::Off || !shape.shadow || !shape.shadow->IsReady())
        return false;
    const Vec3 half = shape.bounds.HalfSize();
    if (glm::length(half) < Quality::LeastShadow() ||
        !MaySeeShadow(shape.bounds.Center(), glm::length(half), 2 * half.y))
        return false;
    const auto throws = [](const std::shared_ptr<Material>& material) {
        return material && material->GetShader().State().blend == Blend::None;
    };
    const std::vector<std::shared_ptr<Material>>& materials = drawable.materials.All();
    const size_t parts = std::min(shape.shadow->Parts().size(), materials.size());
    const bool isWhole = std::all_of(materials.begin(), materials.begin() + ptrdiff_t(parts), throws);

    bool isSeen = false;
    DrawList::Item item{.mesh = shape.shadow,
                        .material = &ShadowMaterial(drawable.shadowMode),
                        .matrices = {shape.toWorld, 1},
                        .keywords = shape.keywords};
    for (size_t cascade = 0; cascade < cascades.size(); ++cascade) {
        if (!cascades[cascade] || !cascades[cascade]->Sees(shape.bounds))
            continue;
        isSeen = true;
        item.part = DrawList::WholeMesh;
        if (isWhole)
            lists.shadows[cascade].Add(item);
        else
            for (item.part = 0; item.part < parts; ++item.part)
                if (throws(materials[item.part]))
                    lists.shadows[cascade].Add(item);
    }
    return isSeen;
}

void Collector::Add(const InstancedDraw& draw)
{
    if (!draw.mesh->IsReady() || !Shows(draw.layer))
        return;
    DrawList::Item item{.mesh = draw.mesh,
                        .part = draw.part,
                        .material = draw.material,
                        .values = draw.values,
                        .matrices = draw.matrices,
                        .keywords = draw.receivesShadows ? 0 : NoShadows};
    if (draw.shadowMode != ShadowMode::ShadowsOnly)
        AddVisible(item);
    if (draw.shadowMode == ShadowMode::Off)
        return;
    item.material = &ShadowMaterial(draw.shadowMode);
    item.keywords = 0;
    const float radius = glm::length(draw.mesh->LocalBounds().HalfSize());
    for (const Mat4& matrix : draw.matrices) {
        item.matrices = {&matrix, 1};
        const Vec3 center(matrix * Vec4(draw.mesh->LocalBounds().Center(), 1));
        const float size = radius * glm::length(Vec3(matrix[1]));
        if (!MaySeeShadow(center, size, 2 * size))
            continue;
        for (size_t cascade = 0; cascade < cascades.size(); ++cascade)
            if (cascades[cascade] && cascades[cascade]->Sees(center, size))
                lists.shadows[cascade].Add(item);
    }
}

void Collector::AddSquares(Drawable& drawable, std::span<const Mat4> places, std::span<const Vec4> colors)
{
    const Mesh& square = Square();
    const Bounds bounds = drawable.WorldBounds();
    if (!square.IsReady() || !Shows(drawable.Object().Layer()) || !frustum.Sees(bounds))
        return;
    AddVisible({.mesh = &square,
                .material = drawable.materials.At(0).get(),
                .values = drawable.values.IsEmpty() ? nullptr : &drawable.values,
                .eachName = PropertyId("_TintColor"),
                .each = colors,
                .matrices = places,
                .distance = glm::dot(bounds.Center() - view.position, view.Forward())});
}

void Collector::AddVisible(DrawList::Item item)
{
    if (instead) {
        item.material = instead;
        lists.opaque.Add(item);
        return;
    }
    const Blend blend = item.material->GetShader().State().blend;
    (blend == Blend::None       ? lists.opaque
     : blend == Blend::Multiply ? lists.stains
                                : lists.transparent)
        .Add(item);
}
