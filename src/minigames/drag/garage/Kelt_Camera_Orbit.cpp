#include "minigames/drag/garage/Kelt_Camera_Orbit.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/LookPad.h"

#include <algorithm>

KIND(Kelt_Camera_Orbit, Component)
{
    FIELD(target);
    FIELD(pad);
    FIELD(distance);
    FIELD(xSpeed);
    FIELD(ySpeed);
    FIELD(orbitSpeed);
    FIELD(yMinLimit);
    FIELD(yMaxLimit);
    FIELD(offset);
}

void Kelt_Camera_Orbit::OnEnabled()
{
    const Vec3 angles = Space::ToEuler(Object().Rotation());
    x = xSmoothed = angles.y;
    y = ySmoothed = angles.x;
}

void Kelt_Camera_Orbit::OnLateFrame()
{
    constexpr float Rest = 3.5f, PixelShare = 0.02f * 0.4f;
    if (!target)
        return;
    const float seconds = Clock::UnscaledFrame();
    const Vec2 drag = pad ? pad->Drag() : Vec2(0);
    if (drag != Vec2(0))
        selfOrbitingTimer = Rest;
    else if (selfOrbitingTimer > 0)
        selfOrbitingTimer -= seconds;
    else
        x += orbitSpeed * xSpeed * seconds;
    x += drag.x * xSpeed * PixelShare;
    y = std::clamp(y - drag.y * ySpeed * PixelShare, yMinLimit, yMaxLimit);
    const float part = std::min(10 * seconds, 1.0f);
    xSmoothed += (x - xSmoothed) * part;
    ySmoothed += (y - ySmoothed) * part;
    const Quat turn = Space::FromEuler({ySmoothed, xSmoothed, 0});
    Object().SetPositionAndRotation(turn * Vec3(0, 0, -distance) + target->Position() + offset, turn);
}
