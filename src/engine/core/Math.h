// Space as the whole game sees it: left-handed, x right and east, y up, z forward and north, in metres.
//
// Yaw 0 looks along +z and grows clockwise seen from above; positive pitch looks down. Euler triples are
// (pitch, yaw, roll) in degrees, applied roll first, then pitch, then yaw.
#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};
Color Mix(const Color& from, const Color& to, float part);

struct Pose {
    Vec3 position{0, 0, 0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1, 1, 1};
    bool operator==(const Pose&) const = default;
};

namespace Space {

inline const Vec3 Right{1, 0, 0};
inline const Vec3 Up{0, 1, 0};
inline const Vec3 Forward{0, 0, 1};

Quat FromEuler(const Vec3& pitchYawRoll);
Vec3 ToEuler(const Quat& rotation); // each angle in 0 to 360
Quat Yaw(float degrees);
float YawTowards(const Vec3& direction); // degrees, 0 to 360

// The rotation that looks along `forward`; a zero or vertical direction is borne.
Quat LookAlong(const Vec3& forward, const Vec3& up = Up);
Quat Between(const Vec3& from, const Vec3& to); // the shortest turn
float AngleBetween(const Quat& from, const Quat& to);
float AngleBetween(const Vec3& from, const Vec3& to);
Quat TurnTowards(const Quat& from, const Quat& to, float maxDegrees);
Vec3 SlerpDirection(const Vec3& from, const Vec3& to, float part);

Mat4 ToMatrix(const Pose& pose);
Pose ToPose(const Mat4& matrix); // without shear

float DeltaAngle(float from, float to); // the short way round, -180 to 180
float MoveTowards(float from, float to, float maxStep);
float Clamp01(float value);
float SmoothStep(float part); // 3k² - 2k³ of the part held to 0..1
bool IsFinite(const Vec3& value);
bool IsFinite(const Quat& value);

}
