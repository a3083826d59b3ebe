#include "packages/people/WalkedDog.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

#include <array>
#include <cmath>

KIND(WalkedDog, Component)
{
    FIELD(owner);
    FIELD(lead);
    FIELD(place);
}

namespace {

constexpr float Fastest = 2.6f;      // metres a second
constexpr float RoomForLegs = 0.42f; // about the owner
constexpr float RoomForPlayer = 0.75f;
constexpr float Eagerness = 4; // 1/s: with which it makes up for a distance

Vec3 Flat(const Vec3& way)
{
    return {way.x, 0, way.z};
}

void KeepApart(Vec3& position, const Vec3& other, float room)
{
    const Vec3 apart = Flat(position - other);
    if (const float distance = glm::length(apart); distance > 0.01f && distance < room)
        position += apart * (room / distance - 1);
}

}

void WalkedDog::OnStarted()
{
    body = Get<Animator>();
    if (owner)
        ownerBefore = owner->Object().Position();
}

// Beside the owner, but neither in a lamp post nor in a wall.
Vec3 WalkedDog::Aim() const
{
    const Vec3 wanted = owner->Object().PointToWorld(place);
    return Navigation::NearestPoint(wanted, 1).value_or(wanted);
}

void WalkedDog::OnFrame()
{
    const float seconds = Clock::GameFrame();
    if (!owner || seconds < 1e-4f)
        return;
    const Vec3 ownerNow = owner->Object().Position();
    const Vec3 ownerVelocity = Flat(ownerNow - std::exchange(ownerBefore, ownerNow)) / seconds;
    const Vec3 missing = Flat(Aim() - Object().Position());
    Vec3 wish = ownerVelocity + missing * Eagerness;
    if (glm::length(wish) > Fastest)
        wish = glm::normalize(wish) * Fastest;
    velocity = glm::mix(wish, velocity, std::exp(-10 * seconds));
    Walk(velocity * seconds);
}

void WalkedDog::Walk(const Vec3& way)
{
    Vec3 position = Object().Position() + way;
    KeepApart(position, owner->Object().Position(), RoomForLegs);
    // It doesn't shove the player aside.
    std::array<Collider*, 8> others;
    for (size_t i = 0, count = Physics::OverlapSphere(position, RoomForPlayer, others); i < count; ++i)
        if (others[i]->IsCharacter())
            KeepApart(position, others[i]->Object().Position(), RoomForPlayer);

    RayHit ground;
    const Among things{.layers = Layers::ForRays & ~Layers::Mask({"Character"})};
    if (Physics::Ray(position + Vec3(0, 0.4f, 0), {0, -1, 0}, 0.8f, ground, things))
        position.y = ground.point.y;
    Object().SetPosition(position);

    const float speed = glm::length(velocity);
    const Vec3 ahead = speed > 0.2f ? velocity : owner->Object().Forward();
    Object().SetRotation(Space::TurnTowards(Object().Rotation(), Space::Yaw(Space::YawTowards(ahead)),
                                            300 * Clock::GameFrame()));
    if (body)
        body->SetFloat("Speed", speed, 0.1f);
}

void WalkedDog::OnLateFrame()
{
    const SceneObject* hand = owner ? owner->Bone(BodyPart::RightMiddleProximal) : nullptr;
    const SceneObject* neck = body ? body->Bone(BodyPart::Head) : nullptr;
    if (!lead || !hand || !neck)
        return;
    const Vec3 along = neck->Position() - hand->Position();
    const float length = glm::length(along);
    if (length < 0.01f)
        return;
    lead->SetPositionAndRotation(hand->Position() + along * 0.5f, Space::LookAlong(along / length));
    lead->SetLocalScale({0.01f, 0.01f, length});
}
