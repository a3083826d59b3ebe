// What a camera sees of a box.
#pragma once

#include "engine/core/Bounds.h"

#include <array>

// The six planes of a view; a plane's xyz points inwards.
struct Frustum {
    std::array<Vec4, 6> planes; // left, right, bottom, top, near, far

    explicit Frustum(const Mat4& toClip);
    bool Sees(const Bounds& box) const;
    bool Sees(const Vec3& centre, float radius) const;
};
