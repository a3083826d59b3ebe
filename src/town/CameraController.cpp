#include "town/CameraController.h"

#include "engine/core/Build.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"

#include <algorithm>

KIND(CameraController, Component)
{
    FIELD(turnSpeed);
    FIELD(moveSpeed);
    FIELD(speedUpMod);
    FIELD(minTurnAngle);
    FIELD(maxTurnAngle);
}

void CameraController::OnFrame()
{
    if (!Build::IsDevelopment)
        return;
    if (Input::WentDown(Key::LeftShift))
        fastMove = !fastMove;
    rotX = std::clamp(rotX + Input::Axis("Mouse Y") * turnSpeed, minTurnAngle, maxTurnAngle);
    const float yaw = Space::ToEuler(Object().LocalRotation()).y + Input::Axis("Mouse X") * turnSpeed;
    Object().SetLocalRotation(Space::FromEuler({-rotX, yaw, 0}));
    const float metres = moveSpeed * (fastMove ? speedUpMod : 1) * Clock::GameFrame();
    const Vec3 way(Input::Axis("Horizontal"), 0, Input::Axis("Vertical"));
    Object().SetPosition(Object().Position() + Object().DirectionToWorld(way) * metres);
}
