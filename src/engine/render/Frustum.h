// The six planes around what a view sees.
#pragma once

#include "engine/core/Bounds.h"

#include <array>

struct Frustum {
    std::array<Vec4, 6> planes; // left, right, bottom, top, near, far; xyz points inwards

    explicit Frustum(const Mat4& toClip);
    bool Sees(const Bounds& box) const;
    bool Sees(const Vec3& centre, float radius) const;
};
