// The painter's body while he sprays: his back bends and turns with the gun, his arm leads it, his fist holds
// it.
#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "services/CarPainterSprayer.h"
#include "services/HandGrip.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Hearthforge {

using enum BodyPart;

void CarPainterSprayer::OnLateFrame()
{
    if (IsBusy())
        Object().SetRotation(
            Space::TurnTowards(Object().Rotation(), desiredRotation, turnSpeed * Clock::GameFrame()));
    Animator* body = Get<Animator>();
    if (!body || !body->Bone(RightUpperArm) || !gun || !gun->IsActive())
        return;
    BendAndTwistBack(*body);
    AimArm(*body);
    PlaceGunInFist(*body);
}

void CarPainterSprayer::BendAndTwistBack(Animator& body) const
{
    const Vec3 way = aimPoint - Object().Position();
    if (armWeight <= 0 || std::hypot(way.x, way.z) < 0.01f)
        return;
    const float aside = Space::DeltaAngle(Space::YawTowards(Object().Forward()), Space::YawTowards(way));
    const float twist = std::clamp(aside * twistFollow, -maxTwist, maxTwist);
    const std::array bones{body.Bone(Spine), body.Bone(Chest), body.Bone(UpperChest)};
    const float share = armWeight / float(bones.size() - size_t(std::ranges::count(bones, nullptr)));
    const Quat turn = glm::angleAxis(glm::radians(leanAngle * share), Object().Right()) *
                      glm::angleAxis(glm::radians(twist * share), Space::Up);
    for (SceneObject* bone : bones)
        if (bone)
            bone->SetRotation(glm::normalize(turn * bone->Rotation()));
}

void CarPainterSprayer::AimArm(Animator& body) const
{
    constexpr float BeforeTheCar = 0.3f, Nearest = 0.2f; // metres
    const SceneObject *lower = body.Bone(RightForearm), *hand = body.Bone(RightHand);
    const Vec3 shoulder = body.Bone(RightUpperArm)->Position(), way = aimPoint - shoulder;
    const float metres = glm::length(way);
    if (armWeight <= 0 || !lower || !hand || metres < 0.1f)
        return;
    const float arm =
        glm::distance(shoulder, lower->Position()) + glm::distance(lower->Position(), hand->Position());
    const float reach = std::min(arm * armReach, std::max(metres - BeforeTheCar, Nearest));
    body.ReachFor(RightHand, shoulder + way / metres * reach, armWeight);
}

void CarPainterSprayer::PlaceGunInFist(Animator& body)
{
    constexpr Vec3 HandleCenter{0, 0.01f, -0.015f}; // in the gun's space
    SceneObject* hand = body.Bone(RightHand);
    const SceneObject *index = body.Bone(RightIndexProximal), *little = body.Bone(RightLittleProximal);
    if (!hand)
        return;
    const Vec3 ahead = glm::normalize(armWeight > 0.01f ? aimPoint - hand->Position()
                                                        : Object().Forward() * 0.4f - Object().Up());
    Vec3 knuckles = Object().Up(), grip = hand->Position();
    if (index && little) {
        const Vec3 line = index->Position() - little->Position();
        const Vec3 across = line - ahead * glm::dot(line, ahead);
        if (glm::length(across) > 0.001f) {
            hand->SetRotation(glm::normalize(Space::Between(line, across) * hand->Rotation()));
            knuckles = glm::normalize(across);
        }
        const Vec3 middle = (index->Position() + little->Position()) * 0.5f;
        grip = glm::mix(grip, middle, std::clamp(gripAlongPalm, 0.0f, 1.0f));
    }
    gun->SetPositionAndRotation(grip - knuckles * gripHeightOffset, Space::LookAlong(ahead, knuckles));
    HandGrip::CurlAround(body, gun->PointToWorld(HandleCenter), knuckles);
}

}
