// A box along the world's axes.
#pragma once

#include "engine/core/Math.h"

// Two opposite corners, where min must not exceed max on any axis. A default box is the single
// point at the origin, so Include on it keeps the origin inside.
struct Bounds {
    Vec3 min{0};
    Vec3 max{0};

    static Bounds Around(const Vec3& center, const Vec3& halfSize)
    {
        return {center - halfSize, center + halfSize};
    }

    Vec3 Center() const { return (min + max) * 0.5f; }
    Vec3 Size() const { return max - min; }
    Vec3 HalfSize() const { return (max - min) * 0.5f; }
    bool Contains(const Vec3& point) const
    {
        return glm::all(glm::greaterThanEqual(point, min)) && glm::all(glm::lessThanEqual(point, max));
    }
    // They must overlap on all three axes; boxes that merely share a face count as touching.
    bool Touches(const Bounds& other) const
    {
        return glm::all(glm::lessThanEqual(min, other.max)) &&
               glm::all(glm::greaterThanEqual(max, other.min));
    }
    // Zero inside. For a box from 0 to 1, the point (3, 2, 0.5) lies (2, 1, 0) outside, which
    // gives 5.
    float SquaredDistance(const Vec3& point) const
    {
        const Vec3 outside = glm::max(glm::max(min - point, point - max), Vec3(0));
        return glm::dot(outside, outside);
    }
    void Include(const Bounds& other)
    {
        min = glm::min(min, other.min);
        max = glm::max(max, other.max);
    }
};
