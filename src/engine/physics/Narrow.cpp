/*
 * Answers for one pair of placed shapes whether they touch, how deep they overlap, which point is
 * closest and where a ray or a swept shape hits. Boxes and spheres take short exact ways where
 * there are some, other convex pairs go to Bullet's GJK and EPA solver, and meshes are taken apart
 * into triangles near the other shape. Meshes are handled in their own space, so boxes and points
 * are brought there first. Two meshes against each other aren't tested and count as apart.
 */
#include "engine/physics/Narrow.h"

#include "engine/physics/CollisionMesh.h"
#include "engine/physics/TriangleTree.h"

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
            // The triangle lives on the stack for this one call, so the action must not keep a
            // reference to it.
            btTriangleShape triangle(corners[0], corners[1], corners[2]);
            // Bullet gives convex shapes a margin of their own, which would make the flat triangle
            // thick and each depth too large.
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

// Gives the direction and depth that bring the moved shape out of the fixed one, or the default,
// not overlapping, where the solver finds no overlap.
Penetration ConvexDepth(const btConvexShape& moved, const btTransform& movedAt, const btConvexShape& fixed,
                        const btTransform& fixedAt)
{
    btVector3 guess = movedAt.getOrigin() - fixedAt.getOrigin();
    // The guess is where the solver begins to search and also the direction of last resort below,
    // so with equal origins it must not stay zero.
    if (guess.fuzzyZero())
        guess = btVector3(0, 1, 0);
    btGjkEpaSolver2::sResults results;
    if (!btGjkEpaSolver2::Penetration(&moved, movedAt, &fixed, fixedAt, guess, results))
        return {};
    // The witnesses lie where each shape reaches deepest into the other.
    const btVector3 out = results.witnesses[1] - results.witnesses[0];
    const float depth = out.length();
    // Shapes that barely touch give a way too short to be divided by its length; they count as
    // overlapping with depth 0, along the guess.
    if (depth < SIMD_EPSILON)
        return {true, FromBullet(guess.normalized()), 0};
    return {true, FromBullet(out / depth), depth};
}

bool IsSphere(const btCollisionShape& shape)
{
    return shape.getShapeType() == SPHERE_SHAPE_PROXYTYPE;
}
bool IsBox(const btCollisionShape& shape)
{
    return shape.getShapeType() == BOX_SHAPE_PROXYTYPE;
}

// What lies behind the shape of a mesh collider.
struct MeshShape {
    // Refers to the tree of the CollisionMesh that the child shape's user pointer names, so that
    // mesh has to outlive this. The tree is asked together with the scale, since the scale belongs
    // to the collider's shape and not to the tree.
    const TriangleTree& tree;
    Vec3 scale;

    explicit MeshShape(const btCollisionShape& shape)
        : MeshShape(static_cast<const btScaledBvhTriangleMeshShape&>(shape))
    {
    }
    explicit MeshShape(const btScaledBvhTriangleMeshShape& shape)
        : tree(static_cast<const CollisionMesh*>(shape.getChildShape()->getUserPointer())->Tree()),
          scale(FromBullet(shape.getLocalScaling()))
    {
    }
};

bool AreOverlapping(const btConvexShape& one, const btTransform& oneAt, const btConvexShape& other,
                    const btTransform& otherAt)
{
    // The library leaves the shapes' margins out, which for round ones is all there is.
    btGjkEpaSolver2::sResults results;
    const btVector3 guess = otherAt.getOrigin() - oneAt.getOrigin();
    // Distance succeeds for cores that are apart, and the margins are then held against the gap:
    // spheres of radius 1 with centres 3 apart have a gap of 3, more than 2, and don't touch. When
    // it fails, the status tells cores that overlap from a search that came to nothing.
    return btGjkEpaSolver2::Distance(&one, oneAt, &other, otherAt, guess, results)
               ? results.distance <= one.getMargin() + other.getMargin()
               : results.status == btGjkEpaSolver2::sResults::Penetrating;
}

// The library's search grows wrong where one shape is hundreds of times as large as the other, so only the
// part of the box counts that can be near.
bool DoesTouchNear(const Narrow::Place& thing, const Narrow::Place& box)
{
    const btVector3 half = static_cast<const btBoxShape&>(box.shape).getHalfExtentsWithMargin();
    auto [min, max] = BoxIn(box.transform, thing);
    // The spare of half the thing's size on each side keeps the faces made by the cut away from
    // the thing, so that it meets real faces of the box. A thing from 9.5 to 10.5 along an axis of
    // a box reaching from -500 to 500 leaves the part from 9 to 11.
    const btVector3 spare = (max - min) * 0.5f;
    min -= spare;
    max += spare;
    min.setMax(-half);
    max.setMin(half);
    const btVector3 size = max - min;
    // Nothing is left where even the widened bounds miss the box. This also keeps sizes of zero or
    // less from the box shape below.
    if (size.x() <= 0 || size.y() <= 0 || size.z() <= 0)
        return false;
    // The part keeps the box's rotation; its middle is worked out in the box's space and then
    // carried into the world.
    const btTransform place(box.transform.getBasis(), box.transform * ((min + max) / 2));
    btBoxShape part(size / 2);
    part.setMargin(0);
    return AreOverlapping(static_cast<const btConvexShape&>(thing.shape), thing.transform, part, place);
}

// Exact at any size: the last of the six faces' planes through which the ray comes in is where it hits.
bool RayAtBox(const Narrow::Place& place, const Vec3& from, const Vec3& to, RayHit& hit)
{
    const btVector3 half = static_cast<const btBoxShape&>(place.shape).getHalfExtentsWithMargin();
    const btVector3 start = place.transform.invXform(ToBullet(from));
    const btVector3 way = place.transform.invXform(ToBullet(to)) - start;
    // Both are shares of the way: in is the last entry so far, out the first exit, at most the
    // ray's end.
    btScalar in = 0, out = 1;
    btVector3 normal(0, 0, 0);
    for (int axis = 0; axis < 3; ++axis) {
        // A ray along the faces of this axis can't cross them: it either runs between them the
        // whole way or misses the box. Going on also avoids a division by zero.
        if (way[axis] == 0) {
            if (std::abs(start[axis]) > half[axis])
                return false;
            continue;
        }
        // The face that the ray meets first looks against its way. With half size 1, a start at -3
        // and a way of 4, that is the face at -1: it enters at (-1 + 3) / 4 = 0.5 and leaves at (1
        // + 3) / 4 = 1.
        const btScalar side = way[axis] > 0 ? -1 : 1;
        const btScalar enters = (side * half[axis] - start[axis]) / way[axis];
        if (enters >= in) {
            in = enters;
            normal.setZero();
            normal[axis] = side;
        }
        out = std::min(out, (-side * half[axis] - start[axis]) / way[axis]);
    }
    // The normal is still zero when no face was entered at or after the start, as for a start
    // inside the box. An entry after the exit means that the ray passes by.
    if (normal.isZero() || in > out)
        return false;
    hit.point = glm::mix(from, to, in);
    hit.normal = FromBullet(place.transform.getBasis() * normal);
    hit.distance = glm::distance(from, to) * in;
    return true;
}

btCollisionObject& AnyObject()
{
    // Bullet's queries want an object to name in their results. TakeHit doesn't read it, so one
    // shared object does for all.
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
    // The fraction is of the whole way: 0.25 of a way of 10 gives 2.5. For a sweep this is how far
    // the moved shape gets, not how far the point of contact is from its start.
    hit.distance = glm::distance(from, to) * result.m_closestHitFraction;
    return true;
}

}

Penetration Narrow::HowDeep(const Place& moved, const Place& fixed)
{
    // The solver needs a convex shape as the moved one, so a mesh changes places with the other
    // shape and the direction is turned round to fit.
    if (!moved.shape.isConvex()) {
        Penetration turned = fixed.shape.isConvex() ? HowDeep(fixed, moved) : Penetration();
        turned.direction = -turned.direction;
        return turned;
    }
    const auto& convex = static_cast<const btConvexShape&>(moved.shape);
    if (fixed.shape.isConvex())
        return ConvexDepth(convex, moved.transform, static_cast<const btConvexShape&>(fixed.shape),
                           fixed.transform);

    // The result is that of one triangle, not a sum: after moving out by it, the shape may still
    // overlap others.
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
    // The swaps bring the pair into one order: convex before mesh, sphere before anything else,
    // box last. Each is made only if the other shape doesn't call for the same swap, so they can't
    // go on without end.
    if (!one.shape.isConvex())
        return other.shape.isConvex() && DoTouch(other, one);
    const auto& convex = static_cast<const btConvexShape&>(one.shape);
    if (IsSphere(other.shape) && !IsSphere(one.shape))
        return DoTouch(other, one);
    if (other.shape.isConvex()) {
        // A sphere's margin is its radius. ClosestPoint returns the centre itself when it lies in
        // the box, which makes the distance 0 and counts as touching.
        if (IsSphere(one.shape) && IsBox(other.shape))
            return glm::distance(ClosestPoint(other, FromBullet(one.transform.getOrigin())),
                                 FromBullet(one.transform.getOrigin())) <= convex.getMargin();
        if (IsBox(one.shape) && !IsBox(other.shape))
            return DoTouch(other, one);
        if (IsBox(other.shape))
            return DoesTouchNear(one, other);
        return AreOverlapping(convex, one.transform, static_cast<const btConvexShape&>(other.shape),
                              other.transform);
    }

    const auto [min, max] = BoxIn(other.transform, one);
    const MeshShape mesh(other.shape);
    // The sphere's centre in the mesh's space, where the triangles' corners are; distances are the
    // same there because the scale is already in the corners.
    const btVector3 middle = other.transform.invXform(one.transform.getOrigin());
    return mesh.tree.IsAny({FromBullet(min), FromBullet(max)}, mesh.scale, [&](const Triangle& corners) {
        if (IsSphere(one.shape))
            return glm::distance(::ClosestPoint(corners, FromBullet(middle)), FromBullet(middle)) <=
                   convex.getMargin();
        btTriangleShape triangle(ToBullet(corners[0]), ToBullet(corners[1]), ToBullet(corners[2]));
        triangle.setMargin(0);
        return AreOverlapping(convex, one.transform, triangle, other.transform);
    });
}

Vec3 Narrow::ClosestPoint(const Place& place, const Vec3& point)
{
    const btVector3 start = ToBullet(point);
    const btVector3 inside = place.transform.invXform(start);
    if (!place.shape.isConvex()) {
        const MeshShape mesh(place.shape);
        return FromBullet(place.transform * ToBullet(mesh.tree.ClosestPoint(FromBullet(inside), mesh.scale)));
    }
    if (IsBox(place.shape)) {
        btVector3 closest = inside;
        const btVector3 half = static_cast<const btBoxShape&>(place.shape).getHalfExtentsWithMargin();
        closest.setMax(-half);
        closest.setMin(half);
        // A point inside is given back as it came, without the rounding of the way through the
        // box's space and back.
        return closest == inside ? point : FromBullet(place.transform * closest);
    }
    btGjkEpaSolver2::sResults results;
    const btScalar distance = btGjkEpaSolver2::SignedDistance(
        start, 0, static_cast<const btConvexShape*>(&place.shape), place.transform, results);
    // A point inside has no positive distance, and a failed search gives infinity; both return the
    // point itself.
    return distance > 0 && distance < SIMD_INFINITY ? FromBullet(results.witnesses[0]) : point;
}

bool Narrow::Ray(const Place& place, const Vec3& from, const Vec3& to, RayHit& hit)
{
    if (IsBox(place.shape))
        return RayAtBox(place, from, to, hit);
    btCollisionWorld::ClosestRayResultCallback result(ToBullet(from), ToBullet(to));
    btCollisionWorld::rayTestSingle(btTransform(btQuaternion::getIdentity(), result.m_rayFromWorld),
                                    btTransform(btQuaternion::getIdentity(), result.m_rayToWorld),
                                    &AnyObject(), &place.shape, place.transform, result);
    return TakeHit(result, from, to, hit);
}

bool Narrow::Sweep(const btConvexShape& moved, const Quat& rotation, const Vec3& from, const Vec3& to,
                   const Place& place, RayHit& hit)
{
    // The rotation is the same at both ends, so the shape slides without turning. The last
    // argument below, 0, allows no depth before a hit counts.
    btCollisionWorld::ClosestConvexResultCallback result(ToBullet(from), ToBullet(to));
    btCollisionWorld::objectQuerySingle(&moved, ToBullet(from, rotation), ToBullet(to, rotation),
                                        &AnyObject(), &place.shape, place.transform, result, 0);
    return TakeHit(result, from, to, hit);
}
