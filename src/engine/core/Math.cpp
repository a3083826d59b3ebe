/*
 * Converts rotations between Euler triples, quaternions, matrices and directions, and adds small
 * helpers for angles and easing. Nothing here keeps state. Angles come and go in degrees and are
 * turned to radians only for the trigonometry. Directions may have any length, as they pass
 * through Direction() where unit length matters, and cosines are held to their range before acos,
 * since rounding could push them past 1 and give no number.
 */
#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>

namespace {

// A zero vector stays zero instead of becoming no number.
Vec3 Direction(const Vec3& vector)
{
    const float length = glm::length(vector);
    return length > 1e-12f ? vector / length : Vec3(0);
}

// Some direction square to the given one.
Vec3 AnySquareTo(const Vec3& direction)
{
    // Up serves unless the direction is nearly vertical itself, where the cross product would
    // shrink towards zero.
    const Vec3 other = std::abs(direction.y) < 0.9f ? Space::Up : Space::Right;
    return glm::normalize(glm::cross(other, direction));
}

float CircleAngle(float degrees)
{
    // fmod keeps the sign of its input: -90 stays -90 and becomes 270, while 725 becomes 5.
    const float angle = std::fmod(degrees, 360.0f);
    return angle < 0 ? angle + 360 : angle;
}

}

Color Mix(const Color& from, const Color& to, float part)
{
    const auto mix = [part](float one, float other) { return one + (other - one) * part; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

Quat Space::FromEuler(const Vec3& pitchYawRoll)
{
    // The rightmost factor turns first.
    return glm::angleAxis(glm::radians(pitchYawRoll.y), Up) *
           glm::angleAxis(glm::radians(pitchYawRoll.x), Right) *
           glm::angleAxis(glm::radians(pitchYawRoll.z), Forward);
}

Vec3 Space::ToEuler(const Quat& rotation)
{
    const Vec3 forward = rotation * Forward;
    // Positive pitch looks down, hence the minus: a forward of (0, -1, 0) gives 90.
    const float pitch = std::asin(std::clamp(-forward.y, -1.0f, 1.0f));
    if (std::abs(forward.y) > 0.99999f) {
        // Looking straight up or down, yaw and roll are one turn: all of it is told as yaw.
        const Vec3 right = rotation * Right;
        // Yaw 90 carries Right to (0, 0, -1), and atan2(1, 0) gives the 90 back.
        return {CircleAngle(glm::degrees(pitch)), CircleAngle(glm::degrees(std::atan2(-right.z, right.x))),
                0};
    }
    const float yaw = std::atan2(forward.x, forward.z);
    const Quat unrolled = FromEuler({glm::degrees(pitch), glm::degrees(yaw), 0});
    // With yaw and pitch undone only the roll is left, which turns Right within the x-y plane.
    const Vec3 right = glm::inverse(unrolled) * (rotation * Right);
    return {CircleAngle(glm::degrees(pitch)), CircleAngle(glm::degrees(yaw)),
            CircleAngle(glm::degrees(std::atan2(right.y, right.x)))};
}

Quat Space::Yaw(float degrees)
{
    return glm::angleAxis(glm::radians(degrees), Up);
}

float Space::YawTowards(const Vec3& direction)
{
    // East, (1, 0, 0), gives 90; a zero direction gives 0.
    return CircleAngle(glm::degrees(std::atan2(direction.x, direction.z)));
}

Quat Space::LookAlong(const Vec3& forward, const Vec3& up)
{
    const Vec3 z = Direction(forward);
    if (z == Vec3(0))
        return Quat(1, 0, 0, 0);
    // Zero when `up` runs along the view, so any square axis then has to do.
    Vec3 x = Direction(glm::cross(up, z));
    if (x == Vec3(0))
        x = AnySquareTo(z);
    return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

Quat Space::Between(const Vec3& from, const Vec3& to)
{
    const Vec3 start = Direction(from), end = Direction(to);
    const float along = glm::dot(start, end);
    if (start == Vec3(0) || end == Vec3(0) || along > 0.999999f)
        return Quat(1, 0, 0, 0);
    // Opposite directions have no cross product to turn about: half a turn about any square axis
    // joins them.
    if (along < -0.999999f)
        return glm::angleAxis(glm::pi<float>(), AnySquareTo(start));
    const Vec3 axis = glm::cross(start, end);
    // Normalizing halves the angle: for directions 90 degrees apart, w and the axis both have
    // length 1 and become 0.707, the cosine and sine of 45.
    return glm::normalize(Quat(1 + along, axis.x, axis.y, axis.z));
}

float Space::AngleBetween(const Quat& from, const Quat& to)
{
    // A quaternion and its negative are the same rotation, so the sign is dropped.
    const float along = std::min(std::abs(glm::dot(from, to)), 1.0f);
    return along > 0.9999995f ? 0 : glm::degrees(2 * std::acos(along));
}

float Space::AngleBetween(const Vec3& from, const Vec3& to)
{
    return glm::degrees(std::acos(std::clamp(glm::dot(Direction(from), Direction(to)), -1.0f, 1.0f)));
}

Quat Space::TurnTowards(const Quat& from, const Quat& to, float maxDegrees)
{
    const float angle = AngleBetween(from, to);
    // Of 90 degrees with 30 allowed, a third is taken. Unless maxDegrees is negative, an angle of
    // 0 returns `to` and never reaches the division.
    return angle <= maxDegrees ? to : glm::slerp(from, to, maxDegrees / angle);
}

Vec3 Space::SlerpDirection(const Vec3& from, const Vec3& to, float part)
{
    // Direction and length are blended apart: halfway from (2, 0, 0) to (0, 0, 4) lies a vector of
    // length 3, 45 degrees from both.
    const Quat turn = glm::slerp(Quat(1, 0, 0, 0), Between(from, to), std::clamp(part, 0.0f, 1.0f));
    return turn * Direction(from) *
           glm::mix(glm::length(from), glm::length(to), std::clamp(part, 0.0f, 1.0f));
}

Mat4 Space::ToMatrix(const Pose& pose)
{
    Mat4 matrix = glm::mat4_cast(pose.rotation);
    // Scaling the columns, not the rows, makes the scale act before the rotation.
    matrix[0] *= pose.scale.x;
    matrix[1] *= pose.scale.y;
    matrix[2] *= pose.scale.z;
    matrix[3] = Vec4(pose.position, 1);
    return matrix;
}

Pose Space::ToPose(const Mat4& matrix)
{
    glm::mat3 axes(matrix);
    Vec3 scale(glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2]));
    // No rotation can mirror, so x takes the minus sign whichever axis had it: a scale of (1, -1,
    // 1) comes back as (-1, 1, 1) with half a turn about z.
    if (glm::determinant(axes) < 0)
        scale.x = -scale.x;
    for (int i = 0; i < 3; ++i)
        axes[i] = scale[i] != 0 ? axes[i] / scale[i] : Vec3(i == 0, i == 1, i == 2);
    return {Vec3(matrix[3]), glm::quat_cast(axes), scale};
}

float Space::DeltaAngle(float from, float to)
{
    const float delta = CircleAngle(to - from);
    // From 350 to 10 gives 20, from 10 to 350 gives -20; exactly half a turn comes out as 180.
    return delta > 180 ? delta - 360 : delta;
}

float Space::MoveTowards(float from, float to, float maxStep)
{
    // Lands on `to` instead of passing it: from 10 to 4 by 2 gives 8, from 5 to 4 gives 4.
    return std::abs(to - from) <= maxStep ? to : from + std::copysign(maxStep, to - from);
}

float Space::Clamp01(float value)
{
    return std::clamp(value, 0.0f, 1.0f);
}

float Space::SmoothStep(float part)
{
    part = Clamp01(part);
    return part * part * (3 - 2 * part);
}

bool Space::IsFinite(const Vec3& value)
{
    return std::isfinite(value.x) && std::isfinite(value.y) && std::isfinite(value.z);
}

bool Space::IsFinite(const Quat& value)
{
    return std::isfinite(value.x) && std::isfinite(value.y) && std::isfinite(value.z) &&
           std::isfinite(value.w);
}
