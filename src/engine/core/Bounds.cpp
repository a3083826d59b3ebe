/*
 * Computes boxes around points and around transformed boxes, and the distance from a box to a
 * point.
 */
#include "engine/core/Bounds.h"

#include "engine/core/Members.h"

RECORD(Bounds)
{
    FIELD(min);
    FIELD(max);
}

Bounds Bounds::Around(std::span<const Vec3> points)
{
    // No points give the box of size zero at the origin.
    if (points.empty())
        return {};
    Bounds box{points[0], points[0]};
    for (const Vec3& point : points)
        box = {glm::min(box.min, point), glm::max(box.max, point)};
    return box;
}

Bounds Bounds::Moved(const Mat4& matrix) const
{
    const Vec3 center = Vec3(matrix * Vec4(Center(), 1));
    const Vec3 half = HalfSize();
    // Absolute values, so that no axis cancels another. Half sizes (2, 1, 1) turned by 45 degrees
    // about z reach (2 + 1) * 0.707 = 2.12 along x and y.
    const Vec3 reach = glm::abs(Vec3(matrix[0])) * half.x + glm::abs(Vec3(matrix[1])) * half.y +
                       glm::abs(Vec3(matrix[2])) * half.z;
    return {center - reach, center + reach};
}

float Bounds::SquareDistance(const Vec3& point) const
{
    // Zero for a point inside or on the surface, which Contains relies on.
    const Vec3 away = point - glm::clamp(point, min, max);
    return glm::dot(away, away);
}
