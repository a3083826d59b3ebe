// An axis-aligned box, and what a camera sees of it.
#pragma once

#include "engine/core/Math.h"

#include <array>
#include <span>

struct Bounds {
    Vec3 min{0, 0, 0};
    Vec3 max{0, 0, 0};

    static Bounds Around(std::span<const Vec3> points);

    Vec3 Centre() const { return (min + max) * 0.5f; }
    Vec3 HalfSize() const { return (max - min) * 0.5f; }
    Bounds Joined(const Bounds& other) const { return {glm::min(min, other.min), glm::max(max, other.max)}; }
    Bounds Moved(const Mat4& matrix) const; // the box around the moved box
    float SquareDistance(const Vec3& point) const;
    bool operator==(const Bounds&) const = default;
};

// The six planes of a view; a plane's xyz points inwards.
struct Frustum {
    std::array<Vec4, 6> planes; // left, right, bottom, top, near, far

    explicit Frustum(const Mat4& toClip);
    bool Sees(const Bounds& box) const;
    bool Sees(const Vec3& centre, float radius) const;
};
