// A box along the world's axes.
#pragma once

#include "engine/core/Math.h"

#include <span>

// Holds a box by its lowest and highest corner and answers questions about size, overlap and
// distance. min must not exceed max on any axis; nothing here checks or sorts them. Surfaces
// belong to the box, so boxes that share just a face touch. A default box is the point at the
// origin, not an empty one: joining it stretches the other box to there.
struct Bounds {
    Vec3 min{0, 0, 0};
    Vec3 max{0, 0, 0};

    static Bounds Around(std::span<const Vec3> points);
    static Bounds Around(const Vec3& center, const Vec3& halfSize)
    {
        return {center - halfSize, center + halfSize};
    }

    Vec3 Center() const { return (min + max) * 0.5f; }
    Vec3 HalfSize() const { return (max - min) * 0.5f; }
    Vec3 Size() const { return max - min; }
    bool Contains(const Vec3& point) const { return SquareDistance(point) == 0; }
    bool Touches(const Bounds& other) const
    {
        return glm::all(glm::lessThanEqual(min, other.max)) && glm::all(glm::lessThanEqual(other.min, max));
    }
    Bounds Joined(const Bounds& other) const { return {glm::min(min, other.min), glm::max(max, other.max)}; }
    Bounds Moved(const Mat4& matrix) const; // the box around the moved box
    float SquareDistance(const Vec3& point) const;
    bool operator==(const Bounds&) const = default;
};
