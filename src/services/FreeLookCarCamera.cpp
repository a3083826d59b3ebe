/*
 * Places the eye in each late frame behind a point on the target car, from yaw, pitch and
 * distance. If `from` and `at` are set and one has moved, TakePlace first turns their positions
 * into those numbers; drags then change them through Turn. A wall shortens the distance for that
 * frame alone, and the field of view widens to make up for it.
 */
#include "services/FreeLookCarCamera.h"

#include "engine/core/Members.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "services/FreeLookInput.h"
#include "state/cars/CarFootprint.h"

#include <algorithm>
#include <cmath>
#include <utility>

KIND(FreeLookCarCamera, Component)
{
    FIELD(distance);
    FIELD(height);
    FIELD(aside);
    FIELD(yaw);
    FIELD(pitch);
    FIELD(staysInside);
    FIELD(fieldOfView);
    FIELD(from);
    FIELD(at);
    OPERATION(ResetTheCamera);
}

static constexpr float LowestPitch = 2, HighestPitch = 40;

Ref<FreeLookCarCamera> FreeLookCarCamera::instance;

void FreeLookCarCamera::SetCameraTarget(SceneObject* car)
{
    if (!car)
        return;
    target = car;
    fromBefore = Vec3(0); // this one may be larger
}

void FreeLookCarCamera::ResetTheCamera()
{
    if (FreeLookInput* input = Get<FreeLookInput>())
        input->ResetCamera();
}

void FreeLookCarCamera::Turn(const Vec2& degrees)
{
    yaw += degrees.x;
    pitch = std::clamp(pitch + degrees.y, LowestPitch, HighestPitch);
}

void FreeLookCarCamera::OnLateFrame()
{
    if (!target)
        return;
    // Comes first, since it sets the yaw, pitch and distance used below.
    if (from && at)
        TakePlace();
    const Quat look = Space::FromEuler({pitch, yaw, 0});
    const Vec3 middle = Middle(look);
    const Vec3 back = look * -Space::Forward;
    const float away = RoomBehind(middle, back);
    Object().SetPositionAndRotation(middle + back * away, look);
    if (Camera* eye = Get<Camera>())
        eye->fieldOfView = FieldFrom(away);
}

void FreeLookCarCamera::TakePlace()
{
    const Vec3 eye = from->Position(), goal = at->Position();
    // Markers that stand still change nothing; otherwise they would undo the player's drags in
    // each frame.
    if (std::exchange(fromBefore, eye) == eye && atBefore == goal)
        return;
    atBefore = goal;
    static const Vec3 usual(0.9f, 0.7f, 2.2f); // metres from a car's middle to its sides, roof and ends
    const Vec3 size = CarFootprint::GetLocalBounds(*target).HalfSize() / usual;
    // Scaling moves the point with the car's shape: what lies on the nose of a usual car lies on
    // the nose of a longer one, too.
    part = target->PointToLocal(goal) * size;
    const Vec3 way = goal - eye;
    // A car with half a length of 2.64 is 1.2 times the usual, so the eye stands at least 1.2
    // times as far away. Width doesn't count.
    distance = glm::length(way) * std::max(size.z, size.y);
    yaw = Space::YawTowards(way);
    // The sine of the angle down is the drop over the whole way: 1 metre in 5 gives about 11.5
    // degrees.
    pitch = std::clamp(glm::degrees(std::asin(-way.y / glm::length(way))), LowestPitch, HighestPitch);
    if (FreeLookInput* input = Get<FreeLookInput>())
        input->BeginHere();
}

Vec3 FreeLookCarCamera::Middle(const Quat& look) const
{
    return target->PointToWorld(part) + Vec3(0, height, 0) + look * Space::Right * aside;
}

// Seen from the car itself, since what it looks at may lie below the floor.
float FreeLookCarCamera::RoomBehind(const Vec3& middle, const Vec3& back) const
{
    constexpr float FromWalls = 0.25f; // metres
    const Vec3 start(middle.x, std::max(middle.y, target->Position().y), middle.z);
    const Vec3 way = middle + back * distance - start;
    const float length = glm::length(way);
    RayHit wall;
    const bool isNear = staysInside && Physics::SphereCast(start, FromWalls, way / length, length, wall,
                                                           {.layers = 1u << Layers::Default});
    // The free share of the way shortens the distance alike: a wall at 3 of 6 metres turns 6.2
    // into 3.1.
    return isNear ? distance * wall.distance / length : distance;
}

// The nearer it is, the wider it looks, so that the car keeps its size.
float FreeLookCarCamera::FieldFrom(float away) const
{
    constexpr float Widest = 75;
    // Keeps the width seen at the car the same. At half the distance, 40 degrees become about 72,
    // as the tangent of half the angle doubles from 0.364 to 0.728.
    const float half = std::tan(glm::radians(fieldOfView / 2)) * distance / away;
    return std::min(2 * glm::degrees(std::atan(half)), Widest);
}
