/*
 * Carries questions about rays, spheres and boxes to the colliders of the scenes. Each query first
 * lets the simulation take up changed poses, then has ColliderTree name the candidates near the
 * ray or the box around the shape. IsMeant filters these by the caller's Among, and Narrow does
 * the exact test. Questions about given colliders skip the tree and the filter. Bullet's world
 * isn't asked here.
 */
#include "engine/physics/Physics.h"

#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/Narrow.h"
#include "engine/physics/Simulation.h"

#include <algorithm>

namespace {

// Calls with each collider that the ray meets, and where.
template <class Do>
void ForEachHit(const Vec3& from, const Vec3& direction, float length, const Among& among, Do&& action)
{
    Simulation::TakeMovedObjects();
    // A zero direction can't be normalized. Written this way round, the test also turns away a
    // length that isn't a number.
    if (direction == Vec3(0) || !(length > 0))
        return;
    const Vec3 to = from + glm::normalize(direction) * length;
    ColliderTree::ForEachAlong(from, to, [&](Collider& collider) {
        RayHit hit;
        if (ColliderTree::IsMeant(collider, among) &&
            Narrow::Ray(ColliderTree::PlaceOf(collider), from, to, hit)) {
            hit.collider = &collider;
            action(hit);
        }
    });
}

size_t Overlap(const btConvexShape& shape, const btTransform& transform, std::span<Collider*> found,
               const Among& among)
{
    Simulation::TakeMovedObjects();
    btVector3 min, max;
    shape.getAabb(transform, min, max);
    size_t count = 0;
    ColliderTree::ForEachNear({FromBullet(min), FromBullet(max)}, [&](Collider& collider) {
        // Once the caller's memory is full, the count comes first and spares the remaining
        // candidates the exact test.
        if (count < found.size() && ColliderTree::IsMeant(collider, among) &&
            Narrow::DoTouch({shape, transform}, ColliderTree::PlaceOf(collider)))
            found[count++] = &collider;
    });
    return count;
}

}

// Leaves nearest as it was when nothing is hit; what it held before doesn't count against the
// first hit.
bool Physics::Ray(const Vec3& from, const Vec3& direction, float length, RayHit& nearest, Among among)
{
    bool isHit = false;
    ForEachHit(from, direction, length, among, [&](const RayHit& hit) {
        if (!isHit || hit.distance < nearest.distance)
            nearest = hit;
        isHit = true;
    });
    return isHit;
}

size_t Physics::RayAll(const Vec3& from, const Vec3& direction, float length, std::span<RayHit> hits,
                       Among among)
{
    size_t count = 0;
    // The hits come in no promised order and stay unsorted. With room for two and hits at 5, 9 and
    // 3, the 3 takes the place of the 9. For empty memory max_element gives the end, and nothing
    // is written.
    ForEachHit(from, direction, length, among, [&](const RayHit& hit) {
        if (count < hits.size())
            hits[count++] = hit;
        else if (const auto farthest = std::ranges::max_element(hits, {}, &RayHit::distance);
                 farthest != hits.end() && hit.distance < farthest->distance)
            *farthest = hit;
    });
    return count;
}

void Physics::SortByDistance(std::span<RayHit> hits)
{
    std::ranges::sort(hits, {}, &RayHit::distance);
}

bool Physics::RayAgainst(const Collider& collider, const Vec3& from, const Vec3& direction, float length,
                         RayHit& hit)
{
    Simulation::TakeMovedObjects();
    // No Among is asked, so layers and triggers make no difference here. A collider without a
    // shape has nothing to hit.
    if (!collider.Shape() || direction == Vec3(0) ||
        !Narrow::Ray(ColliderTree::PlaceOf(collider), from, from + glm::normalize(direction) * length, hit))
        return false;
    hit.collider = &collider;
    return true;
}

bool Physics::SphereCast(const Vec3& from, float radius, const Vec3& direction, float length, RayHit& nearest,
                         Among among)
{
    Simulation::TakeMovedObjects();
    if (direction == Vec3(0) || !(length > 0))
        return false;
    const btSphereShape sphere(radius);
    const Vec3 to = from + glm::normalize(direction) * length;
    // The box around the whole way, widened by the radius. A slanting way makes it much larger
    // than what the sphere sweeps, so many candidates may fail the exact test.
    const Bounds swept{glm::min(from, to) - radius, glm::max(from, to) + radius};
    bool isHit = false;
    ColliderTree::ForEachNear(swept, [&](Collider& collider) {
        RayHit hit;
        if (!ColliderTree::IsMeant(collider, among) ||
            !Narrow::Sweep(sphere, Quat(1, 0, 0, 0), from, to, ColliderTree::PlaceOf(collider), hit) ||
            hit.distance <= 0 || (isHit && hit.distance >= nearest.distance))
            return;
        // Written only for a nearer hit, so the caller's value survives if there is none.
        nearest = hit;
        nearest.collider = &collider;
        isHit = true;
    });
    return isHit;
}

size_t Physics::OverlapBox(const Vec3& center, const Vec3& halfSize, const Quat& rotation,
                           std::span<Collider*> found, Among among)
{
    return Overlap(btBoxShape(ToBullet(halfSize)), ToBullet(center, rotation), found, among);
}

size_t Physics::OverlapSphere(const Vec3& center, float radius, std::span<Collider*> found, Among among)
{
    return Overlap(btSphereShape(radius), ToBullet(center, Quat(1, 0, 0, 0)), found, among);
}

bool Physics::IsSphereFree(const Vec3& center, float radius, Among among)
{
    // Room for one is enough: after the first find Overlap tests no further shapes.
    Collider* any[1];
    return OverlapSphere(center, radius, any, among) == 0;
}

Penetration Physics::PenetrationOf(const Collider& moved, const Collider& fixed)
{
    Simulation::TakeMovedObjects();
    if (!moved.Shape() || !fixed.Shape())
        return {};
    return Narrow::HowDeep(ColliderTree::PlaceOf(moved), ColliderTree::PlaceOf(fixed));
}

Penetration Physics::PenetrationOfSphere(const Vec3& center, float radius, const Collider& fixed)
{
    Simulation::TakeMovedObjects();
    if (!fixed.Shape())
        return {};
    // Both need names that last through the call, because Place holds references.
    const btSphereShape sphere(radius);
    const btTransform transform = ToBullet(center, Quat(1, 0, 0, 0));
    return Narrow::HowDeep({sphere, transform}, ColliderTree::PlaceOf(fixed));
}
