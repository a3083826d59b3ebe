/*
 * Lays boxes flat on the ground and measures how much two of them share. CornersXZ turns a box in
 * an object's space into four corners seen from above, and IntersectionArea cuts one such quad
 * along the edges of the other and takes the area of what is left.
 */
#include "trading/GroundQuad.h"

#include "engine/core/SceneObject.h"

#include <algorithm>
#include <cmath>

GroundQuad CornersXZ(const SceneObject& object, const Bounds& local)
{
    // All corners are taken at the middle height of the box, which matters once the object is
    // tilted.
    const auto corner = [&](float x, float z) { return ToXZ(object.PointToWorld({x, local.Center().y, z})); };
    const Vec3 &min = local.min, &max = local.max;
    // The corners go round the box; in a crosswise order the edges would intersect and the areas
    // would be wrong.
    return {corner(min.x, min.z), corner(max.x, min.z), corner(max.x, max.z), corner(min.x, max.z)};
}

static float Cross(const Vec2& a, const Vec2& b)
{
    return a.x * b.y - a.y * b.x;
}

float SignedArea(std::span<const Vec2> polygon)
{
    // Sums a cross product for each edge, the last one leading back to the first corner. The
    // square (0,0), (1,0), (1,1), (0,1) adds up to 2, so its area is 1.
    float doubled = 0;
    for (size_t i = 0; i < polygon.size(); ++i)
        doubled += Cross(polygon[i], polygon[(i + 1) % polygon.size()]);
    return doubled / 2;
}

// Each edge of the one cuts off what lies outside of it from the other.
float IntersectionArea(const GroundQuad& subject, const GroundQuad& clip)
{
    std::array<Vec2, 16> buffers[2]; // each of the four cuts adds a corner at most
    std::ranges::copy(subject, buffers[0].begin());
    size_t count = subject.size();
    // Makes the inner side of each edge positive, whichever way round the clip's corners go. The
    // clip has to be convex.
    const float inwards = SignedArea(clip) >= 0 ? 1 : -1;

    for (size_t edge = 0; edge < clip.size() && count > 0; ++edge) {
        const Vec2 from = clip[edge];
        const Vec2 along = clip[(edge + 1) % clip.size()] - from;
        const auto side = [&](const Vec2& point) { return inwards * Cross(along, point - from); };
        // The two buffers swap roles with each edge. After four cuts the result is back in the
        // first, where the last line reads it.
        const std::array<Vec2, 16>& whole = buffers[edge % 2];
        std::array<Vec2, 16>& rest = buffers[(edge + 1) % 2];
        size_t kept = 0;
        for (size_t i = 0; i < count; ++i) {
            const Vec2 before = whole[(i + count - 1) % count], corner = whole[i];
            const float sideBefore = side(before), sideHere = side(corner);
            // The edge was crossed, so the crossing point is kept as a new corner. With sides 3
            // and -1 it lies 3 / (3 + 1) = 0.75 of the way.
            if ((sideBefore >= 0) != (sideHere >= 0))
                rest[kept++] = before + (corner - before) * (sideBefore / (sideBefore - sideHere));
            if (sideHere >= 0)
                rest[kept++] = corner;
        }
        count = kept;
    }
    return count < 3 ? 0 : std::abs(SignedArea({buffers[0].data(), count}));
}
