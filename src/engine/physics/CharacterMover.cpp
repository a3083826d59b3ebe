#include "engine/physics/CharacterMover.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/ColliderTree.h"
#include "engine/physics/Simulation.h"

KIND(CharacterMover, Collider)
{
    FIELD(center);
    FIELD(height);
    FIELD(radius);
    FIELD(skinWidth);
    FIELD(stepHeight);
    FIELD(slopeLimit);
    FIELD(pushSpeed);
}

// How far a way is free, and what ends it.
struct CharacterMover::Sweep {
    float free = 0;
    Vec3 normal{0};
    Vec3 point{0};
    Collider* collider = nullptr;
};

std::unique_ptr<btCollisionShape> CharacterMover::MakeShape(const Vec3& scale)
{
    const float scaledRadius = radius * std::max(scale.x, scale.z);
    return std::make_unique<btCapsuleShape>(scaledRadius,
                                            std::max(height * scale.y - 2 * scaledRadius, 0.0f));
}

// Sweeps the capsule from a position of the object.
bool CharacterMover::Cast(const Vec3& from, const Vec3& way, Sweep& found, Meets meets) const
{
    const float length = glm::length(way);
    found = {length, Vec3(0), Vec3(0), nullptr};
    if (length < 1e-6f)
        return false;
    const Vec3 direction = way / length;
    // Straight down, the step behind his heels is only grazed, and holds nobody up.
    const float grazes = direction.y < -0.99f ? 0.1f : 1e-4f;
    const auto& capsule = *static_cast<const btConvexShape*>(Shape());
    const Vec3 start = from + center;
    // The skin is part of the way: near an obstacle the capsule stops before it touches.
    const Vec3 end = start + direction * (length + skinWidth);
    const Vec3 half(radius + skinWidth, height / 2 + skinWidth, radius + skinWidth);
    const Bounds swept{glm::min(start, end) - half, glm::max(start, end) + half};
    ColliderTree::ForEachNear(swept, [&](Collider& other) {
        if (&other == this || other.isTrigger || Simulation::IsIgnored(*this, other) ||
            (meets == Meets::WhatStandsStill && other.AttachedBody()))
            return;
        RayHit hit;
        if (!Narrow::Sweep(capsule, Quat(1, 0, 0, 0), start, end, ColliderTree::PlaceOf(other), hit) ||
            glm::dot(hit.normal, direction) >= -grazes)
            return;
        // Keep the skin's width square to the surface, however flat the way meets it.
        const float gap = skinWidth / std::max(-glm::dot(hit.normal, direction), 0.1f);
        const float free = std::max(hit.distance - gap, 0.0f);
        if (free < found.free)
            found = {free, hit.normal, hit.point, &other};
    });
    return found.collider;
}

// Out of everything that has come into the capsule, such as a car that drove into it, but never through what
// stands still.
Vec3 CharacterMover::PushedOut(const Vec3& position) const
{
    Vec3 free = position;
    const Vec3 half(radius, height / 2, radius);
    const Collider* presser = nullptr;
    bool isStuck = true;
    for (int round = 0; round < 4 && isStuck; ++round) {
        isStuck = false;
        ColliderTree::ForEachNear(Bounds::Around(free + center, half), [&](Collider& other) {
            if (&other == this || other.isTrigger || Simulation::IsIgnored(*this, other))
                return;
            const btTransform place = ToBullet(free + center, Quat(1, 0, 0, 0));
            const Penetration found = Narrow::HowDeep({*Shape(), place}, ColliderTree::PlaceOf(other));
            if (!found.isOverlapping || found.depth < 1e-4f)
                return;
            isStuck = true;
            const float depth = found.depth + 1e-3f;
            Sweep room{.free = depth};
            const bool isPressed =
                other.AttachedBody() && Cast(free, found.direction * depth, room, Meets::WhatStandsStill);
            free += found.direction * room.free;
            if (isPressed || found.direction.y < -0.5f)
                presser = &other;
        });
    }
    return isStuck && presser ? free + WayPast(*presser, free) : free;
}

// Whoever is pressed to the ground or to a wall gets out beside what presses him, by the shortest way.
Vec3 CharacterMover::WayPast(const Collider& presser, const Vec3& position) const
{
    constexpr float Speed = 4;
    const Bounds bounds = presser.WorldBounds();
    std::pair<float, Vec3> ways[] = {{position.x - bounds.min.x, {-1, 0, 0}},
                                     {bounds.max.x - position.x, {1, 0, 0}},
                                     {position.z - bounds.min.z, {0, 0, -1}},
                                     {bounds.max.z - position.z, {0, 0, 1}}};
    std::ranges::sort(ways, {}, &std::pair<float, Vec3>::first);
    const float step = Speed * Clock::GameFrame();
    for (const auto& [distance, direction] : ways) {
        Sweep room;
        // There must be room for him beside it.
        if (!Cast(position, direction * (distance + 2 * radius), room, Meets::WhatStandsStill))
            return direction * step;
    }
    return Vec3(0);
}

void CharacterMover::Shove(const Sweep& hit, const Vec3& way) const
{
    Body* body = hit.collider->AttachedBody();
    if (!body || body->IsKinematic())
        return;
    Vec3 push = -hit.normal;
    push.y = 0;
    if (glm::length(push) < 0.1f || glm::length(way) < 1e-5f)
        return;
    push = glm::normalize(push);
    // Heavy things hardly move: what a person weighs sets the share.
    constexpr float OwnMass = 75;
    const float share = OwnMass / (OwnMass + body->Mass());
    const float missing = pushSpeed * share - glm::dot(body->Velocity(), push);
    if (missing > 0)
        body->AddImpulse(push * missing * body->Mass());
}

Vec3 CharacterMover::Slide(Vec3 position, Vec3 way)
{
    Vec3 firstWall(0);
    for (int turn = 0; turn < 5 && glm::length(way) > 1e-5f; ++turn) {
        Sweep hit;
        if (!Cast(position, way, hit))
            return position + way;
        const Vec3 gone = glm::normalize(way) * hit.free;
        position += gone;
        way -= gone;
        Shove(hit, way);

        Vec3 normal = hit.normal;
        const float steepest = std::cos(glm::radians(slopeLimit));
        if (normal.y >= steepest) {
            // Uphill as fast as on the flat.
            const Vec3 uphill = way - normal * glm::dot(way, normal);
            way = glm::length(uphill) > 1e-6f ? glm::normalize(uphill) * glm::length(way) : Vec3(0);
            continue;
        }
        if (normal.y > -steepest) {
            if (Climb(position, way))
                return position;
            // Too steep to stand on: a wall, which leads nobody up.
            normal.y = 0;
            normal = glm::normalize(normal);
        }
        way -= normal * glm::dot(way, normal);
        // Between two walls only their common line is left.
        if (firstWall != Vec3(0) && glm::dot(way, firstWall) < 0) {
            const Vec3 corner = glm::cross(firstWall, normal);
            if (glm::length(corner) < 1e-3f)
                return position;
            way = glm::normalize(corner) * glm::dot(way, glm::normalize(corner));
        }
        firstWall = normal;
    }
    return position;
}

// The round end of the capsule meets the edge of a step at a slant: what counts is the tread behind the edge.
bool CharacterMover::CarriesFeet(const Sweep& ground, float feet) const
{
    const float flattest = std::cos(glm::radians(slopeLimit));
    const bool isFlat = ground.normal.y >= flattest;
    const Vec3 away(ground.normal.x, 0, ground.normal.z);
    if (glm::length(away) < 1e-4f)
        return isFlat;
    const Vec3 tread = ground.point - glm::normalize(away) * 0.02f;
    RayHit hit;
    const bool isEdge = Narrow::Ray(ColliderTree::PlaceOf(*ground.collider), tread + Vec3(0, 0.05f, 0),
                                    tread - Vec3(0, 0.05f, 0), hit) &&
                        hit.normal.y >= flattest && hit.normal.y > ground.normal.y + 0.01f;
    // Out of the air he lands on what his feet reach, not on an edge before his shins.
    constexpr float Reach = 0.05f;
    if (isEdge && !isOnGround && ground.point.y > feet + Reach)
        return false;
    return isFlat || isEdge;
}

// Up, along and down again; only where it gets further than the wall let it, and stands there.
bool CharacterMover::Climb(Vec3& position, const Vec3& way)
{
    const Vec3 along(way.x, 0, way.z);
    if (!isOnGround || glm::length(along) < 1e-5f)
        return false;
    Sweep up, over, down;
    Cast(position, {0, stepHeight, 0}, up);
    const Vec3 raised = position + Vec3(0, up.free, 0);
    if (Cast(raised, along, over) && over.free < glm::length(along) * 0.5f)
        return false;
    const Vec3 above = raised + glm::normalize(along) * over.free;
    if (!Cast(above, {0, -up.free, 0}, down) || !CarriesFeet(down, above.y - down.free))
        return false;
    position = above - Vec3(0, down.free, 0);
    return true;
}

Vec3 CharacterMover::Fall(Vec3 position, float depth)
{
    Sweep ground;
    const bool isHit = Cast(position, {0, -depth, 0}, ground);
    isOnGround = isHit && CarriesFeet(ground, position.y - ground.free);
    position.y -= ground.free;
    if (isHit && !isOnGround) {
        // Down along what is too steep to stand on.
        const Vec3 rest(0, ground.free - depth, 0);
        position = Slide(position, rest - ground.normal * glm::dot(rest, ground.normal));
    }
    return position;
}

void CharacterMover::Move(const Vec3& way)
{
    if (!Shape() || !Space::IsFinite(way))
        return;
    Simulation::TakeMovedObjects();
    const Vec3 start = Object().Position();
    const bool wasOnGround = isOnGround;
    Vec3 position = PushedOut(start);

    if (way.y > 0) {
        Sweep ceiling;
        Cast(position, {0, way.y, 0}, ceiling);
        position.y += ceiling.free;
        isOnGround = false;
    }
    // In a long frame one stride would meet two steps of a staircase at once, which are a wall together.
    constexpr float LongestStride = 0.2f;
    const Vec3 along(way.x, 0, way.z);
    const float strides = std::max(std::ceil(glm::length(along) / LongestStride), 1.0f);
    for (float stride = 0; stride < strides; ++stride)
        position = Slide(position, along / strides);
    if (way.y <= 0) {
        // On the way down a slope or off a kerb the feet stay on the ground.
        Sweep below;
        const float reach = wasOnGround ? std::max(-way.y, stepHeight) : -way.y;
        const bool isNear =
            Cast(position, {0, -reach, 0}, below) && CarriesFeet(below, position.y - below.free);
        position = Fall(position, isNear ? reach : -way.y);
    }

    const float frame = Clock::GameFrame();
    velocity = frame > 0 ? (position - start) / frame : Vec3(0);
    Object().SetPosition(position);
    Simulation::TakeMovedObjects();
}
