#include "packages/map/RouteLine.h"

#include "engine/core/Members.h"
#include "engine/ui/Rectangle.h"

KIND(RouteLine, Graphic)
{
    FIELD(width);
    FIELD(rim);
    FIELD(rimColor);
}

void RouteLine::SetPoints(std::vector<Vec2> newPoints)
{
    points = std::move(newPoints);
    Mark();
}

void RouteLine::Build(UiMesh& mesh)
{
    if (points.size() < 2)
        return;
    AddStrip(mesh, width * 0.5f + rim, rimColor);
    AddStrip(mesh, width * 0.5f, GetColor());
}

// Its edges meet in the corners, at most so far out that a sharp bend has no thorn.
void RouteLine::AddStrip(UiMesh& mesh, float halfWidth, const Color& ink) const
{
    constexpr float LongestCorner = 1.5f;
    const struct Area area = Area().LocalArea();
    const auto at = [&](size_t i) { return area.min + points[i] * area.Size(); };
    const auto normal = [&](size_t i) {
        const Vec2 way = at(i + 1) - at(i);
        return Vec2(-way.y, way.x) / std::max(glm::length(way), 0.001f);
    };
    const auto side = [&](size_t i) {
        const Vec2 before = normal(i > 0 ? i - 1 : 0), after = normal(std::min(i, points.size() - 2));
        const Vec2 both = before + after;
        const float length = std::max(glm::length(both), 0.001f);
        return both / length * std::min(2 / length, LongestCorner) * halfWidth;
    };
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Vec2 from = at(i), to = at(i + 1), fromSide = side(i), toSide = side(i + 1);
        for (const Vec2& corner : {from - fromSide, from + fromSide, to + toSide, to - toSide})
            mesh.vertices.push_back({corner, Vec2(-1), ink});
    }
}
