/*
 * Shortens the way of a quick body so that it ends just inside the first thing that would stop it.
 * One box around the body's whole shape, made smaller by Skin on each side, is swept without
 * turning from where it is to where the step would take it. The tree names the colliders near that
 * way, Stops sorts out those that don't count, and the nearest hit sets the share of the way that
 * is left.
 */
#include "engine/physics/FastBodies.h"

#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/Simulation.h"

#include <algorithm>

namespace {

constexpr float ShortWay = 0.4f;  // metres for which contacts make up
constexpr float Skin = 0.15f;     // the body's outside that may get into things: contacts need it
constexpr float Touching = 0.02f; // so far into what it meets

bool Stops(const Body& body, const Collider& other)
{
    const Body* otherBody = other.AttachedBody();
    // A body of mass 1000 is stopped by a loose one of more than 250; what is lighter doesn't
    // shorten its way.
    const bool isHeavy = !otherBody || otherBody->IsKinematic() || otherBody->Mass() > body.Mass() / 4;
    return isHeavy && !other.isTrigger && !other.IsCharacter() && otherBody != &body &&
           std::ranges::none_of(body.Colliders(),
                                [&other](const Collider* own) { return Simulation::IsIgnored(*own, other); });
}

Bounds BoundsOf(const btCollisionShape& shape, const btTransform& place)
{
    btVector3 min, max;
    shape.getAabb(place, min, max);
    return {FromBullet(min), FromBullet(max)};
}

}

Vec3 FastBodies::FreeWay(const Body& body, const Vec3& way)
{
    const float length = glm::length(way);
    if (length < ShortWay)
        return way;
    const Bounds whole = BoundsOf(*body.Simulated()->getCollisionShape(), btTransform::getIdentity());
    const Vec3 half = whole.HalfSize() - Skin;
    // A body no more than 0.3 thick along some axis has no core left to sweep, so it gets its
    // whole way.
    if (std::min({half.x, half.y, half.z}) <= 0)
        return way;
    const btBoxShape core(ToBullet(half));
    const Quat& rotation = body.Object().Rotation();
    const Vec3 from = body.WorldCenterOfMass() + rotation * whole.Center();
    const Bounds before = BoundsOf(core, ToBullet(from, rotation));
    const Bounds after = BoundsOf(core, ToBullet(from + way, rotation));

    float free = length;
    ColliderTree::ForEachNear(before.Joined(after), [&](const Collider& other) {
        RayHit hit;
        if (Stops(body, other) &&
            Narrow::Sweep(core, rotation, from, from + way, ColliderTree::PlaceOf(other), hit) &&
            hit.distance > 0) // or it is in there already
            free = std::min(free, hit.distance + Touching);
    });
    // With a way of 1 and a hit at 0.5, free is 0.52 and 52 percent of the way is returned. The
    // early return for short ways also keeps the length from being zero here.
    return way * (free / length);
}
