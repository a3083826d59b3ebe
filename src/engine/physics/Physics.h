// What stands where: rays, sweeps and overlaps through all colliders of the loaded scenes.
//
// A pose that code has just changed counts at once. Results go to memory of the caller's; what doesn't fit is
// left out, of rays the farthest. Rays start outside of what they hit: a collider that holds the start isn't
// met.
#pragma once

#include "engine/core/Layers.h"
#include "engine/core/Math.h"
#include "engine/core/Ref.h"

#include <cstddef>
#include <span>

class Body;
class Collider;

struct RayHit {
    Ref<Collider> collider;
    Vec3 point{0};
    Vec3 normal{0, 1, 0};
    float distance = 0;
};

enum class Triggers : uint8_t { Ignore, Include, Only };

struct Among {
    uint32_t layers = Layers::ForRays;
    Triggers triggers = Triggers::Ignore;
    const Body* except = nullptr; // as if it weren't there
};

struct Penetration {
    bool isOverlapping = false;
    Vec3 direction{0, 1, 0}; // moves the first out of the second
    float depth = 0;
};

namespace Physics {

inline const Vec3 Gravity{0, -9.81f, 0};

bool Ray(const Vec3& from, const Vec3& direction, float length, RayHit& nearest, Among among = {});
size_t RayAll(const Vec3& from, const Vec3& direction, float length, std::span<RayHit> hits,
              Among among = {});
void SortByDistance(std::span<RayHit> hits);
bool RayAgainst(const Collider& collider, const Vec3& from, const Vec3& direction, float length, RayHit& hit);

// What already touches the sphere at its start isn't met.
bool SphereCast(const Vec3& from, float radius, const Vec3& direction, float length, RayHit& nearest,
                Among among = {});

size_t OverlapBox(const Vec3& center, const Vec3& halfSize, const Quat& rotation, std::span<Collider*> found,
                  Among among = {});
size_t OverlapSphere(const Vec3& center, float radius, std::span<Collider*> found, Among among = {});
bool IsSphereFree(const Vec3& center, float radius, Among among = {});

Penetration PenetrationOf(const Collider& moved, const Collider& fixed);
Penetration PenetrationOfSphere(const Vec3& center, float radius, const Collider& fixed);

void IgnorePair(const Collider& one, const Collider& other, bool ignore = true); // also while they are off
void IgnoreBody(const Body& one, const Body& other, bool ignore = true);

}
