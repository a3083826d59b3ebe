#include "engine/anim/BonePosing.h"

#include "engine/core/SceneObject.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Least = 0.001f; // metres; shorter directions point nowhere

void TurnBone(SceneObject& bone, const Quat& turn)
{
    bone.SetRotation(glm::normalize(turn * bone.Rotation()));
}

float AngleAbout(const Vec3& axis, const Vec3& from, const Vec3& to)
{
    return std::atan2(glm::dot(axis, glm::cross(from, to)), glm::dot(from, to));
}

}

void BonePosing::Reach(SceneObject& upper, SceneObject& lower, SceneObject& end, const Vec3& target,
                       const Vec3& pole, float weight)
{
    const Quat upperBefore = upper.LocalRotation(), lowerBefore = lower.LocalRotation();
    const Vec3 shoulder = upper.Position(), elbow = lower.Position(), hand = end.Position();
    const Vec3 way = target - shoulder;
    const float a = glm::length(elbow - shoulder), b = glm::length(hand - elbow);
    if (weight <= 0 || a < Least || b < Least || glm::length(way) < Least)
        return;

    // Open the elbow as far as the distance asks for. A straight arm may bend about anything across it.
    constexpr float Straight = 0.0001f;
    Vec3 axis = glm::cross(shoulder - elbow, hand - elbow);
    if (glm::length(axis) < Straight)
        axis = glm::cross(hand - shoulder, pole);
    if (glm::length(axis) < Straight)
        axis = Space::LookAlong(elbow - shoulder) * Space::Right;
    const float distance = std::min(std::max(glm::length(way), std::abs(a - b) + 0.01f), (a + b) * 0.999f);
    const float wanted =
        std::acos(std::clamp((a * a + b * b - distance * distance) / (2 * a * b), -1.0f, 1.0f));
    const float now = glm::radians(Space::AngleBetween(shoulder - elbow, hand - elbow));
    TurnBone(lower, glm::angleAxis(wanted - now, glm::normalize(axis)));

    // Point the arm at the target, then swing the elbow around that line.
    TurnBone(upper, Space::Between(end.Position() - shoulder, way));
    const Vec3 line = glm::normalize(way);
    const auto besideLine = [&line](const Vec3& direction) {
        return direction - line * glm::dot(direction, line);
    };
    const Vec3 from = besideLine(lower.Position() - shoulder), to = besideLine(pole);
    if (glm::length(from) > Least && glm::length(to) > Least)
        TurnBone(upper, glm::angleAxis(AngleAbout(line, from, to), line));

    if (weight < 1) {
        upper.SetLocalRotation(glm::slerp(upperBefore, upper.LocalRotation(), weight));
        lower.SetLocalRotation(glm::slerp(lowerBefore, lower.LocalRotation(), weight));
    }
}

void BonePosing::Curl(const std::array<SceneObject*, 3>& joints, const Vec3& around, const Vec3& axis,
                      const Vec3& degrees)
{
    constexpr float TrialAngle = 40;
    const Vec3 root = joints[0]->Position(), last = joints[2]->Position();
    const Vec3 tip = last + (last - joints[1]->Position()); // a finger ends one bone beyond its last joint
    const auto distanceAfter = [&](float angle) {
        return glm::distance(root + glm::angleAxis(glm::radians(angle), axis) * (tip - root), around);
    };
    const float side = distanceAfter(TrialAngle) < distanceAfter(-TrialAngle) ? 1.0f : -1.0f;
    for (int i = 0; i < 3; ++i)
        TurnBone(*joints[size_t(i)], glm::angleAxis(glm::radians(side * degrees[i]), axis));
}

void BonePosing::TurnTowards(std::span<SceneObject* const> bones, const Vec3& from, const Vec3& to,
                             float weight)
{
    const Quat none(1, 0, 0, 0);
    const Quat share =
        glm::slerp(none, Space::Between(from, to), weight / float(std::max<size_t>(bones.size(), 1)));
    for (SceneObject* bone : bones)
        TurnBone(*bone, share);
}
