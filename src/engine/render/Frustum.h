// The six planes around what a view sees.
#pragma once

#include "engine/render/View.h"

#include <array>

struct Frustum {
    std::array<Vec4, 6> planes; // left, right, bottom, top, near, far; xyz points inwards

    explicit Frustum(const View& view);
    bool Sees(const Bounds& box, bool endsAtFar = true) const;
    bool Sees(const Vec3& center, float radius, bool endsAtFar = true) const;
};
