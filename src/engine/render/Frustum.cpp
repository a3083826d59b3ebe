#include "engine/render/Frustum.h"

#include <span>

Frustum::Frustum(const View& view)
{
    const Mat4 rows = glm::transpose(view.toClip);
    const Vec3 forward = view.Forward();
    planes = {rows[3] + rows[0], rows[3] - rows[0],
              rows[3] + rows[1], rows[3] - rows[1],
              rows[3] + rows[2], Vec4(-forward, glm::dot(forward, view.position) + view.far)};
    for (Vec4& plane : planes)
        plane /= glm::length(Vec3(plane));
}

bool Frustum::Sees(const Bounds& box, bool endsAtFar) const
{
    const Vec3 center = box.Center(), half = box.HalfSize();
    for (const Vec4& plane : std::span(planes).first(endsAtFar ? 6 : 5))
        if (glm::dot(Vec3(plane), center) + plane.w < -glm::dot(glm::abs(Vec3(plane)), half))
            return false;
    return true;
}
