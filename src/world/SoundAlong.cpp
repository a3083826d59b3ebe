/*
 * Moves its own object, late in each frame, to the point of the line nearest to the main camera.
 */
#include "world/SoundAlong.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"

#include <algorithm>

KIND(SoundAlong, Component)
{
    FIELD(points);
}

static Vec3 Nearest(const Vec3& from, const Vec3& to, const Vec3& point)
{
    const Vec3 way = to - from;
    // The clamp keeps the result between the ends: for a way from 0 to 10, a point at 14 gives 10.
    return from + way * std::clamp(glm::dot(point - from, way) / glm::dot(way, way), 0.0f, 1.0f);
}

void SoundAlong::OnLateFrame()
{
    const Camera* eyes = Camera::Main();
    if (!eyes || points.empty())
        return;
    const Vec3 ears = eyes->Object().Position();
    // A single point has no stretches, so the source stays there.
    Vec3 nearest = points.front();
    for (size_t i = 1; i < points.size(); ++i) {
        const Vec3 here = Nearest(points[i - 1], points[i], ears);
        if (glm::distance(here, ears) < glm::distance(nearest, ears))
            nearest = here;
    }
    Object().SetPosition(nearest);
}
