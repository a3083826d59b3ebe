// Exact tests between two shapes, after the tree has said that they may touch. None of them allocates.
#pragma once

#include "engine/physics/Bullet.h"
#include "engine/physics/Physics.h"

namespace Narrow {

struct Place {
    const btCollisionShape& shape;
    const btTransform& transform;
};

bool DoTouch(const Place& one, const Place& other);
Penetration HowDeep(const Place& moved, const Place& fixed); // the deepest where there are several
Vec3 ClosestPoint(const Place& place, const Vec3& point);

// What these meet first; they leave the hit's collider alone.
bool Ray(const Place& place, const Vec3& from, const Vec3& to, RayHit& hit);
bool Sweep(const btConvexShape& moved, const Quat& rotation, const Vec3& from, const Vec3& to,
           const Place& place, RayHit& hit);

}
