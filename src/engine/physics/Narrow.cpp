#include "engine/physics/Narrow.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include <utility>

namespace {

// Runs over the triangles of a mesh that lie in a box, each as a convex shape in the mesh's own space.
template <class Do>
void ForEachTriangle(const btConcaveShape& mesh, const btVector3& min, const btVector3& max, Do&& action)
{
    struct Visitor final : btTriangleCallback {
        Do& act;
        explicit Visitor(Do& given) : act(given) {}
        void processTriangle(btVector3* corners, int, int) override
        {
            btTriangleShape triangle(corners[0], corners[1], corners[2]);
            triangle.setMargin(0);
            act(triangle);
        }
    } visitor(action);
    mesh.processAllTriangles(&visitor, min, max);
}

// The box of one shape in the space of another.
std::pair<btVector3, btVector3> BoxIn(const btTransform& space, const Narrow::Place& place)
{
    btVector3 min, max;
    place.shape.getAabb(space.inverse() * place.transform, min, max);
    return {min, max};
}

Penetration ConvexDepth(const btConvexShape& moved, const btTransform& movedAt, const btConvexShape& fixed,
                        const btTransform& fixedAt)
{
    btVector3 guess = movedAt.getOrigin() - fixedAt.getOrigin();
    if (guess.fuzzyZero())
        guess = btVector3(0, 1, 0);
    btGjkEpaSolver2::sResults results;
    if (!btGjkEpaSolver2::Penetration(&moved, movedAt, &fixed, fixedAt, guess, results))
        return {};
    // The witnesses lie where each shape reaches deepest into the other.
    const btVector3 out = results.witnesses[1] - results.witnesses[0];
    const float depth = out.length();
    if (depth < SIMD_EPSILON)
        return {true, FromBullet(guess.normalized()), 0};
    return {true, FromBullet(out / depth), depth};
}

btCollisionObject& AnyObject()
{
    static btCollisionObject object;
    return object;
}

// What Bullet found on the way from one point to another.
template <class Result>
bool TakeHit(const Result& result, const Vec3& from, const Vec3& to, RayHit& hit)
{
    if (!result.hasHit())
        return false;
    hit.point = FromBullet(result.m_hitPointWorld);
    hit.normal = FromBullet(result.m_hitNormalWorld);
    hit.distance = glm::distance(from, to) * result.m_closestHitFraction;
    return true;
}

}

Penetration Narrow::HowDeep(const Place& moved, const Place& fixed)
{
    if (!moved.shape.isConvex()) {
        Penetration turned = fixed.shape.isConvex() ? HowDeep(fixed, moved) : Penetration();
        turned.direction = -turned.direction;
        return turned;
    }
    const auto& convex = static_cast<const btConvexShape&>(moved.shape);
    if (fixed.shape.isConvex())
        return ConvexDepth(convex, moved.transform, static_cast<const btConvexShape&>(fixed.shape),
                           fixed.transform);

    Penetration deepest;
    const auto [min, max] = BoxIn(fixed.transform, moved);
    ForEachTriangle(
        static_cast<const btConcaveShape&>(fixed.shape), min, max, [&](const btTriangleShape& triangle) {
            const Penetration found = ConvexDepth(convex, moved.transform, triangle, fixed.transform);
            if (found.isOverlapping && (!deepest.isOverlapping || found.depth > deepest.depth))
                deepest = found;
        });
    return deepest;
}

bool Narrow::DoTouch(const Place& one, const Place& other)
{
    return HowDeep(one, other).isOverlapping;
}

Vec3 Narrow::ClosestPoint(const Place& place, const Vec3& point)
{
    const btVector3 start = ToBullet(point);
    const auto closestOn = [&start](const btConvexShape& shape, const btTransform& transform) {
        btGjkEpaSolver2::sResults results;
        const btScalar distance = btGjkEpaSolver2::SignedDistance(start, 0, &shape, transform, results);
        return distance > 0 && distance < SIMD_INFINITY ? results.witnesses[0] : start;
    };
    if (place.shape.isConvex())
        return FromBullet(closestOn(static_cast<const btConvexShape&>(place.shape), place.transform));

    btVector3 closest = start;
    btScalar distance = SIMD_INFINITY;
    const btVector3 everywhere(BT_LARGE_FLOAT, BT_LARGE_FLOAT, BT_LARGE_FLOAT);
    ForEachTriangle(static_cast<const btConcaveShape&>(place.shape), -everywhere, everywhere,
                    [&](const btTriangleShape& triangle) {
                        const btVector3 found = closestOn(triangle, place.transform);
                        if (found.distance2(start) < distance) {
                            distance = found.distance2(start);
                            closest = found;
                        }
                    });
    return FromBullet(closest);
}

bool Narrow::Ray(const Place& place, const Vec3& from, const Vec3& to, RayHit& hit)
{
    btCollisionWorld::ClosestRayResultCallback result(ToBullet(from), ToBullet(to));
    btCollisionWorld::rayTestSingle(btTransform(btQuaternion::getIdentity(), result.m_rayFromWorld),
                                    btTransform(btQuaternion::getIdentity(), result.m_rayToWorld),
                                    &AnyObject(), &place.shape, place.transform, result);
    return TakeHit(result, from, to, hit);
}

bool Narrow::Sweep(const btConvexShape& moved, const Quat& rotation, const Vec3& from, const Vec3& to,
                   const Place& place, RayHit& hit)
{
    btCollisionWorld::ClosestConvexResultCallback result(ToBullet(from), ToBullet(to));
    btCollisionWorld::objectQuerySingle(&moved, ToBullet(from, rotation), ToBullet(to, rotation),
                                        &AnyObject(), &place.shape, place.transform, result, 0);
    return TakeHit(result, from, to, hit);
}
