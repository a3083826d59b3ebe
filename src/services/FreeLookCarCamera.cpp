#include "services/FreeLookCarCamera.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/ui/Pointers.h"

#include <algorithm>
#include <cmath>

KIND(FreeLookCarCamera, Component)
{
    FIELD(distance);
    FIELD(height);
    FIELD(aside);
    FIELD(yaw);
    FIELD(pitch);
    FIELD(staysInside);
    FIELD(fieldOfView);
    OPERATION(ResetTheCamera);
}

static constexpr float DegreesAPixel = 0.25f;
static constexpr float LowestPitch = 2, HighestPitch = 40;
static constexpr float ReturnSeconds = 1;

Ref<FreeLookCarCamera> FreeLookCarCamera::instance;

void FreeLookCarCamera::OnCreated()
{
    instance = this;
    firstYaw = yaw;
    firstPitch = pitch;
}

void FreeLookCarCamera::SetCameraTarget(SceneObject* car)
{
    if (car)
        target = car;
}

void FreeLookCarCamera::ResetTheCamera()
{
    StopAllRoutines();
    StartRoutine(Return());
}

Routine FreeLookCarCamera::Return()
{
    const float fromYaw = yaw, fromPitch = pitch;
    const float way = std::remainder(firstYaw - yaw, 360.0f); // the short way round
    for (float t = 0; t < ReturnSeconds; t += Clock::GameFrame()) {
        yaw = fromYaw + way * t / ReturnSeconds;
        pitch = fromPitch + (firstPitch - fromPitch) * t / ReturnSeconds;
        co_await Wait::Frame();
    }
    yaw = firstYaw;
    pitch = firstPitch;
}

void FreeLookCarCamera::OnLateFrame()
{
    if (!target)
        return;
    if (Input::IsHeld(Key::MouseLeft) && !Pointers::IsOverInterface(Input::MousePosition())) {
        yaw += Input::Axis("Mouse X") * 20 * DegreesAPixel;
        pitch = std::clamp(pitch - Input::Axis("Mouse Y") * 20 * DegreesAPixel, LowestPitch, HighestPitch);
    }
    const Quat look = Space::FromEuler({pitch, yaw, 0});
    const Vec3 middle = target->Position() + Vec3(0, height, 0) + look * Space::Right * aside;
    const Vec3 back = look * -Space::Forward;
    const float away = RoomBehind(middle, back);
    Object().SetPositionAndRotation(middle + back * away, look);
    if (Camera* eye = staysInside ? Get<Camera>().Get() : nullptr)
        eye->fieldOfView = FieldFrom(away);
}

float FreeLookCarCamera::RoomBehind(const Vec3& middle, const Vec3& back) const
{
    constexpr float FromWalls = 0.25f; // metres
    RayHit wall;
    const bool isNear = staysInside && Physics::SphereCast(middle, FromWalls, back, distance, wall,
                                                           {.layers = 1u << Layers::Default});
    return isNear ? wall.distance : distance;
}

// The nearer it is, the wider it looks, so that the car keeps its size.
float FreeLookCarCamera::FieldFrom(float away) const
{
    constexpr float Widest = 75;
    const float half = std::tan(glm::radians(fieldOfView / 2)) * distance / away;
    return std::min(2 * glm::degrees(std::atan(half)), Widest);
}
