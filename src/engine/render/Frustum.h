// The six planes around what a view sees.
#pragma once

#include "engine/render/View.h"

#include <array>

struct Frustum {
    std::array<Vec4, 6> planes; // left, right, bottom, top, near, far; xyz points inwards

    explicit Frustum(const View& view);
    bool Sees(const Bounds& box, bool endsAtFar = true) const;
    bool Sees(const Vec3& center, float radius, bool endsAtFar = true) const // asked for each thing there is
    {
        for (size_t i = 0; i < (endsAtFar ? 6u : 5u); ++i)
            if (glm::dot(Vec3(planes[i]), center) + planes[i].w < -radius)
                return false;
        return true;
    }
};
