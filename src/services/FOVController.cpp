/*
 * OnFrame gathers wheel and pinch into a goal between zoomMin and zoomMax, and OnLateFrame eases
 * the camera's field of view towards it.
 */
#include "services/FOVController.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "services/FreeLookCarCamera.h"
#include "services/FreeLookInput.h"

#include <algorithm>

KIND(FOVController, Component)
{
    FIELD(freeLookCamera);
    FIELD(zoomSensitivity);
    FIELD(zoomSpeed);
    FIELD(zoomMin);
    FIELD(zoomMax);
}

void FOVController::OnStarted()
{
    if (!freeLookCamera)
        freeLookCamera = Get<FreeLookCarCamera>();
    if (freeLookCamera)
        zoom = freeLookCamera->fieldOfView;
}

float FOVController::Pinch() const
{
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.size() != 2)
        return 0;
    const Vec2 now = touches[1].position - touches[0].position;
    // Takes this frame's movements back out. Fingers now 120 pixels apart that each moved 10
    // outwards were 100 apart, so the result is -20, which narrows the goal by 10 degrees at a
    // sensitivity of 50.
    const Vec2 before = now - touches[1].movement + touches[0].movement;
    return glm::length(before) - glm::length(now);
}

void FOVController::OnFrame()
{
    constexpr float APixel = 0.01f;
    if (!FreeLookInput::IsOverTuning(Input::MousePosition())) // there it scrolls
        zoom -= Input::Axis("Mouse ScrollWheel") * zoomSensitivity;
    zoom = std::clamp(zoom + Pinch() * zoomSensitivity * APixel, zoomMin, zoomMax);
}

void FOVController::OnLateFrame()
{
    // The cap at 1 keeps a long frame from overshooting the goal.
    if (freeLookCamera)
        freeLookCamera->fieldOfView +=
            (zoom - freeLookCamera->fieldOfView) * std::min(Clock::GameFrame() * zoomSpeed, 1.0f);
}
