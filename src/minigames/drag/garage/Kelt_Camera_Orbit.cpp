#include "minigames/drag/garage/Kelt_Camera_Orbit.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "minigames/drag/garage/Kelt_UI_Drag.h"

#include <algorithm>
#include <utility>

KIND(Kelt_Camera_Orbit, Component)
{
    FIELD(orbirting);
    FIELD(target);
    FIELD(distance);
    FIELD(xSpeed);
    FIELD(ySpeed);
    FIELD(orbitSpeed);
    FIELD(yMinLimit);
    FIELD(yMaxLimit);
    FIELD(offset);
    OPERATION(SetOrbiting);
}

static constexpr float Rest = 3.5f; // seconds after a drag

void Kelt_Camera_Orbit::OnEnabled()
{
    const Vec3 angles = Space::ToEuler(Object().Rotation());
    x = xSmoothed = angles.y;
    y = ySmoothed = angles.x;
}

void Kelt_Camera_Orbit::OnLateFrame()
{
    const Vec2 drag = std::exchange(Kelt_UI_Drag::dragInput, Vec2(0));
    if (!target)
        return;
    const float seconds = Clock::GameFrame();
    if (transition)
        Move(seconds);
    if (orbirting) {
        Turn(drag, seconds);
    } else {
        selfOrbiting = false;
        selfOrbitingTimer = Rest;
    }
}

void Kelt_Camera_Orbit::Turn(const Vec2& drag, float seconds)
{
    constexpr float Nothing = 1e-10f, InputShare = 0.02f;
    if (glm::dot(drag, drag) >= Nothing) {
        selfOrbiting = false;
        selfOrbitingTimer = Rest;
    }
    selfOrbitingTimer = std::max(selfOrbitingTimer - seconds, 0.0f);
    selfOrbiting = selfOrbiting || selfOrbitingTimer == 0;
    if (selfOrbiting)
        x += orbitSpeed * xSpeed * seconds;
    x += drag.x * xSpeed * InputShare;
    y = ClampAngle(y + drag.y * ySpeed * InputShare, yMinLimit, yMaxLimit);
    const float part = std::min(10 * seconds, 1.0f);
    xSmoothed += (x - xSmoothed) * part;
    ySmoothed += (y - ySmoothed) * part;
    const Quat turn = Space::FromEuler({ySmoothed, xSmoothed, 0});
    Object().SetPositionAndRotation(turn * Vec3(0, 0, -distance) + target->Position() + offset, turn);
}

void Kelt_Camera_Orbit::Move(float seconds)
{
    Transition& way = *transition;
    way.elapsed += seconds;
    const bool isThere = way.elapsed >= way.duration;
    const float part = isThere ? 1 : Space::SmoothStep(way.elapsed / way.duration);
    const Quat turn = glm::slerp(way.from, way.to, part);
    Object().SetPositionAndRotation(turn * Vec3(0, 0, -distance) + target->Position(), turn);
    Get<Camera>()->fieldOfView = glm::mix(way.fromFOV, way.toFOV, part);
    if (isThere)
        transition.reset();
}

void Kelt_Camera_Orbit::SetOrbiting(bool enabledState)
{
    orbirting = enabledState;
    x = xSmoothed = 0;
    y = ySmoothed = 10;
    if (!enabledState)
        selfOrbitingTimer = 0;
}

void Kelt_Camera_Orbit::ApplyCameraAngleAndFOV(const Vec3& desiredAngles, float desiredFOV,
                                               float transitionDuration)
{
    transition = Transition{
        Object().Rotation(), Space::FromEuler(desiredAngles), Get<Camera>()->fieldOfView, desiredFOV, 0,
        transitionDuration};
}

float Kelt_Camera_Orbit::ClampAngle(float angle, float min, float max)
{
    if (angle < -360)
        angle += 360;
    else if (angle > 360)
        angle -= 360;
    return std::clamp(angle, min, max);
}
