#include "packages/people/Sight.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"

// Cars and people move on, and hide nothing for long.
static bool IsCovered(const Vec3& eye, const Vec3& point, float size)
{
    const Vec3 way = point - eye;
    const float length = glm::length(way);
    RayHit hit;
    return Physics::Ray(eye, way / length, length - size, hit) && !hit.collider->AttachedBody();
}

bool Sight::IsCovered(const Vec3& place, float size)
{
    const Camera* camera = Camera::Main();
    if (!camera)
        return true;
    const Vec3 eye = camera->Object().Position();
    const Vec3 aside =
        Space::LookAlong(place - eye) * Vec3(0.3f * size, 0, 0); // a tree covers the middle alone
    return ::IsCovered(eye, place + aside + Vec3(0, 1, 0), size) &&
           ::IsCovered(eye, place - aside + Vec3(0, 1, 0), size) &&
           ::IsCovered(eye, place + Vec3(0, 1.9f, 0), size);
}

bool Sight::IsHidden(const Vec3& place, float size)
{
    const Camera* camera = Camera::Main();
    return !camera || !Frustum(camera->GetView()).Sees(place, size) || IsCovered(place, size);
}
