#include "player/CameraScript.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/LookPad.h"
#include "state/AdvancedGameManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

KIND(Hearthforge::CameraScript, Component)
{
    FIELD(viewTarget);
    FIELD(height);
    FIELD(horizontalRotationSpeed);
    FIELD(verticalRotationSpeed);
    FIELD(rotationDampening);
    FIELD(minVerticalAngle);
    FIELD(maxVerticalAngle);
    FIELD(ignoreInputOnFrameSpike);
    FIELD(frameSpikeDeltaThreshold);
    FIELD(maxMouseAxisSpike);
    FIELD(maxTouchDeltaTime);
    FIELD(lookPad);
    OPERATION(ReleaseLook);
    OPERATION(ReAssign);
}

namespace Hearthforge {

Ref<CameraScript> CameraScript::Instance;

static Quat Looking(float yaw, float pitch)
{
    return Space::FromEuler({pitch, yaw, 0});
}

void CameraScript::OnCreated()
{
    Instance = this;
}

void CameraScript::FindCamera()
{
    if (cameraTransform)
        return;
    cameraTransform = &Object();
    camera = Get<Camera>();
}

void CameraScript::OnStarted()
{
    FindCamera();
    smoothRotation = cameraTransform->Rotation();
    const Vec3 angles = Space::ToEuler(smoothRotation);
    h = angles.y;
    v = Space::DeltaAngle(0, angles.x); // looking a little up is -5, not 355
    t = viewTarget;
    firstPosition = cameraTransform->LocalPosition();
}

// Else the first picture is one along the body, which was set upright meanwhile.
void CameraScript::OnEnabled()
{
    if (cameraTransform)
        ShowAtOnce();
}

// --- what others ask for -----------------------------------------------------------------------------------

bool CameraScript::AimFrom(const Vec3& eye, const Vec3& worldPoint, Aim& aim) const
{
    const Vec3 way = worldPoint - eye;
    const float distance = glm::length(Vec2(way.x, way.z));
    if (distance * distance < 0.0001f)
        return false;
    aim.yaw = glm::degrees(std::atan2(way.x, way.z));
    aim.elevation = glm::degrees(std::atan2(way.y, distance));
    return true;
}

bool CameraScript::AimAt(const Vec3& worldPoint, Aim& aim) const
{
    const Vec3 eye = viewTarget ? viewTarget->Position() + Vec3(0, height, 0) : cameraTransform->Position();
    return AimFrom(eye, worldPoint, aim);
}

float CameraScript::HeldPitch(float pitch) const
{
    return std::clamp(pitch, minVerticalAngle, maxVerticalAngle);
}

// Half of the way up or down: people look over the heads of things.
float CameraScript::LevelPitch(const Aim& aim) const
{
    return HeldPitch(std::clamp(-aim.elevation / 2, -10.0f, 15.0f));
}

// Whatever he was turning to.
void CameraScript::Show(float yaw, float pitch)
{
    turnDuration = 0;
    h = yaw;
    v = pitch;
    ShowAtOnce();
}

void CameraScript::ShowAtOnce()
{
    newRotation = smoothRotation = Looking(h, v);
    cameraTransform->SetRotation(smoothRotation);
}

void CameraScript::LookAt(const Vec3& worldPoint)
{
    FindCamera();
    Aim aim;
    if (!AimAt(worldPoint, aim))
        return;
    Show(aim.yaw, LevelPitch(aim));
}

void CameraScript::SnapYawTo(const SceneObject& target)
{
    FindCamera();
    Show(Space::ToEuler(target.Rotation()).y, HeldPitch(v));
}

void CameraScript::SetYawPitch(float yawDeg, float pitchDeg)
{
    FindCamera();
    Show(yawDeg, HeldPitch(pitchDeg));
}

void CameraScript::StartTurn(float yaw, float pitch, float duration)
{
    turnFromH = h;
    turnFromV = v;
    turnToH = yaw;
    turnToV = pitch;
    turnTime = 0;
    turnDuration = std::max(duration, 0.01f);
    if (!turnWhileOff)
        turnWhileOff = StartRoutine(TurnWhileOff());
}

Routine CameraScript::TurnWhileOff()
{
    while (!IsEnabled() && turnTime < turnDuration) {
        Turn();
        ShowAtOnce();
        co_await Wait::Frame();
    }
}

void CameraScript::TurnTowards(const Vec3& worldPoint, float duration)
{
    FindCamera();
    if (Aim aim; AimAt(worldPoint, aim))
        StartTurn(aim.yaw, LevelPitch(aim), duration);
}

void CameraScript::TurnFrom(const Vec3& feet, const Vec3& worldPoint, float duration)
{
    FindCamera();
    if (Aim aim; AimFrom(feet + Vec3(0, height, 0), worldPoint, aim))
        StartTurn(aim.yaw, HeldPitch(-aim.elevation), duration);
}

void CameraScript::TurnToShow(const Vec3& worldPoint, float screenHeight, float duration)
{
    FindCamera();
    Aim aim;
    if (!AimAt(worldPoint, aim))
        return;
    const float halfView = glm::radians((camera ? camera->fieldOfView : 60) / 2);
    const float above = glm::degrees(std::atan((screenHeight - 0.5f) * 2 * std::tan(halfView)));
    StartTurn(aim.yaw, HeldPitch(above - aim.elevation), duration);
}

void CameraScript::TurnTo(float yawDeg, float pitchDeg, float duration)
{
    FindCamera();
    StartTurn(yawDeg, HeldPitch(pitchDeg), duration);
}

void CameraScript::LookFrom(const Vec3& eye, const Vec3& worldPoint)
{
    FindCamera();
    Aim aim;
    if (!AimFrom(eye, worldPoint, aim))
        return;
    if (!std::exchange(isAway, true)) {
        homeH = h;
        homeV = v;
    }
    cameraTransform->SetPosition(eye);
    Show(aim.yaw, HeldPitch(-aim.elevation));
}

void CameraScript::ComeBack()
{
    if (!std::exchange(isAway, false))
        return;
    cameraTransform->SetLocalPosition(firstPosition);
    Show(homeH, homeV);
}

void CameraScript::HoldLook(const Vec3& worldPoint)
{
    holdLookPoint = worldPoint;
    holdingLook = true;
    turnDuration = 0;
}

void CameraScript::ReleaseLook()
{
    holdingLook = false;
}

void CameraScript::ReAssign()
{
    viewTarget = t;
}

// --- each frame --------------------------------------------------------------------------------------------

void CameraScript::OnLateFrame()
{
    const bool isLong = ignoreInputOnFrameSpike && Clock::UnscaledFrame() > frameSpikeDeltaThreshold;
    const bool isSpike = !std::exchange(wasLong, isLong) && isLong; // on a slow machine all are long
    if (!holdingLook && !isSpike)
        TakeInput();
    Turn();
    Hold();
    Limit();
    Smooth();
    shakeCamera();
}

void CameraScript::TakeInput()
{
    if (AdvancedGameManager::IsTouchPlay()) {
        const float seconds = std::min(Clock::GameFrame(), maxTouchDeltaTime);
        const Vec2 drag = lookPad ? lookPad->Drag() : Vec2(0);
        h += drag.x * horizontalRotationSpeed * seconds * 1.5f;
        v -= drag.y * verticalRotationSpeed * seconds * 1.5f;
        return;
    }
    if (Input::Cursor() == CursorMode::Free)
        return; // the mouse points at things
    const float x = Input::Axis("Mouse X"), y = Input::Axis("Mouse Y");
    if (std::abs(x) <= maxMouseAxisSpike)
        h += x * horizontalRotationSpeed * 1.5f;
    if (std::abs(y) <= maxMouseAxisSpike)
        v -= y * verticalRotationSpeed * 1.5f;
}

void CameraScript::Turn()
{
    if (turnTime >= turnDuration)
        return;
    turnTime += Clock::GameFrame();
    const float part = Space::SmoothStep(turnTime / turnDuration);
    h = turnFromH + Space::DeltaAngle(turnFromH, turnToH) * part;
    v = glm::mix(turnFromV, turnToV, part);
}

void CameraScript::Hold()
{
    Aim aim;
    if (!holdingLook || !AimFrom(cameraTransform->Position(), holdLookPoint, aim))
        return;
    const float part = std::clamp(1 - std::exp(-holdLookSharpness * Clock::GameFrame()), 0.0f, 1.0f);
    h += part * Space::DeltaAngle(h, aim.yaw);
    v += part * (-aim.elevation - v);
}

void CameraScript::Limit()
{
    const auto wrapped = [](float angle) {
        return angle < -360 ? angle + 360 : angle > 360 ? angle - 360 : angle;
    };
    h = std::clamp(wrapped(h), -360.0f, 360.0f);
    v = HeldPitch(wrapped(v));
}

void CameraScript::Smooth()
{
    newRotation = Looking(h, v);
    const float part = 1 / (80 * std::exp(-0.02f * 100 / rotationDampening) + 1);
    const Vec3 angles = Space::ToEuler(glm::slerp(smoothRotation, newRotation, part));
    smoothRotation = Looking(angles.y, angles.x);
    cameraTransform->SetRotation(smoothRotation);
}

void CameraScript::shakeCamera()
{
    if (fCamShakeImpulse <= 0)
        return;
    Vec3 offset;
    for (int axis = 0; axis < 3; ++axis)
        offset[axis] = Random::Shared().Between(-fCamShakeImpulse, fCamShakeImpulse) * 0.25f;
    fCamShakeImpulse -= Clock::GameFrame() * fCamShakeImpulse * 4;
    if (fCamShakeImpulse < 0.01f) {
        fCamShakeImpulse = 0;
        offset = Vec3(0); // back to rest, or each shake would leave the eyes a little off
    }
    cameraTransform->SetLocalPosition(firstPosition + offset);
}

}
