#include "engine/render/Frustum.h"

Frustum::Frustum(const Mat4& toClip)
{
    const Mat4 rows = glm::transpose(toClip);
    planes = {rows[3] + rows[0], rows[3] - rows[0], rows[3] + rows[1],
              rows[3] - rows[1], rows[3] + rows[2], rows[3] - rows[2]};
    for (Vec4& plane : planes)
        plane /= glm::length(Vec3(plane));
}

bool Frustum::Sees(const Bounds& box) const
{
    const Vec3 centre = box.Centre(), half = box.HalfSize();
    for (const Vec4& plane : planes)
        if (glm::dot(Vec3(plane), centre) + plane.w < -glm::dot(glm::abs(Vec3(plane)), half))
            return false;
    return true;
}

bool Frustum::Sees(const Vec3& centre, float radius) const
{
    for (const Vec4& plane : planes)
        if (glm::dot(Vec3(plane), centre) + plane.w < -radius)
            return false;
    return true;
}
