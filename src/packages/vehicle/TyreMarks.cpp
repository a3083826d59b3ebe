#include "packages/vehicle/TyreMarks.h"

#include "engine/core/Members.h"
#include "engine/render/Collector.h"

#include <algorithm>

KIND(TyreMarks, Drawable) {}

TyreMarks& TyreMarks::OfScene()
{
    static Ref<TyreMarks> marks;
    if (!marks)
        marks = SceneObject::Create("Tyre marks")->Add<TyreMarks>();
    return *marks;
}

void TyreMarks::OnCreated()
{
    shadowMode = ShadowMode::Off;
    materials.Set(0, Material::Find("TyreMark"));
    places.reserve(Most);
    colors.reserve(Most);
}

void TyreMarks::Add(const Vec3& from, const Vec3& to, const Vec3& up, float width, float strength)
{
    const Vec3 along = to - from, across = glm::cross(along, up);
    const float length = glm::length(across);
    if (length <= 0)
        return;
    const Mat4 place{Vec4(along, 0), Vec4(across * (width / length), 0), Vec4(up, 0),
                     Vec4((from + to) * 0.5f + up * 0.012f, 1)};
    const Vec4 color(0.12f, 0.12f, 0.13f, strength);
    const Bounds box = Bounds::Around((from + to) * 0.5f, glm::abs(along) * 0.5f + Vec3(width));
    bounds = places.empty() ? box : bounds.Joined(box);
    if (places.size() < Most) {
        places.push_back(place);
        colors.push_back(color);
        return;
    }
    places[oldest] = place;
    colors[oldest] = color;
    oldest = (oldest + 1) % Most;
    constexpr size_t Fading = 150;
    for (size_t i = 0; i < Fading; ++i)
        colors[(oldest + i) % Most].w *= 0.97f;
}

void TyreMarks::Collect(Collector& collector)
{
    if (!places.empty())
        collector.AddSquares(*this, places, colors);
}
