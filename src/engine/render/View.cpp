#include "engine/render/View.h"

#include <glm/gtc/matrix_transform.hpp>

static View WithClip(View view, const Mat4& projection)
{
    view.turnToClip = projection * glm::mat4_cast(glm::conjugate(view.rotation));
    view.toClip = view.ToClipFrom(Vec3(0));
    return view;
}

View View::Perspective(const Vec3& position, const Quat& rotation, float fieldOfView, float aspect,
                       float near, float far)
{
    const float height = std::tan(glm::radians(fieldOfView) / 2);
    return WithClip({position, rotation, near, far, {height * aspect, height}, false},
                    glm::infinitePerspectiveLH(glm::radians(fieldOfView), aspect, near));
}

View View::Flat(const Vec3& position, const Quat& rotation, float halfHeight, float aspect, float near,
                float far)
{
    const float halfWidth = halfHeight * aspect;
    return WithClip({position, rotation, near, far, {halfWidth, halfHeight}, true},
                    glm::orthoLH_NO(-halfWidth, halfWidth, -halfHeight, halfHeight, near, far));
}

Mat4 View::ToClipFrom(const Vec3& origin) const
{
    return glm::translate(turnToClip, origin - position);
}

float View::DetailDistance(const Vec3& point) const
{
    const float seen = isFlat ? 1 : glm::distance(point, position);
    return seen * slope.y / std::tan(glm::radians(30.0f));
}

Vec3 View::ToViewport(const Vec3& point) const
{
    const Vec3 seen = glm::conjugate(rotation) * (point - position);
    const float scale = isFlat ? 1 : std::max(std::abs(seen.z), 1e-6f);
    return {0.5f + 0.5f * seen.x / (slope.x * scale), 0.5f + 0.5f * seen.y / (slope.y * scale), seen.z};
}
