/*
 * Turns the camera in each frame by what the mouse or a single finger has dragged, unless an
 * element on the screen needs the drag. BeginHere notes the present view, both at the start and
 * when the camera takes a new place, and Reset blends back to it over resetDuration.
 */
#include "services/FreeLookInput.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Clock.h"
#include "engine/core/Layers.h"
#include "engine/core/Members.h"
#include "engine/input/Input.h"
#include "engine/ui/Pointers.h"
#include "services/FreeLookCarCamera.h"

#include <algorithm>

KIND(FreeLookInput, Component)
{
    FIELD(freeLookCamera);
    FIELD(XAxisName);
    FIELD(YAxisName);
    FIELD(resetDuration);
    OPERATION(ResetCamera);
}

void FreeLookInput::OnStarted()
{
    if (!freeLookCamera)
        freeLookCamera = Get<FreeLookCarCamera>();
    BeginHere();
}

void FreeLookInput::BeginHere()
{
    if (!freeLookCamera)
        return;
    initialXAxisValue = freeLookCamera->yaw;
    initialYAxisValue = freeLookCamera->pitch;
}

bool FreeLookInput::IsOverTuning(const Vec2& pixels)
{
    static const int Tuning = Layers::Named("UITuning");
    Borrowed<SceneObject*> found;
    Pointers::FindAt(pixels, *found);
    return std::ranges::any_of(*found, [](const SceneObject* each) { return each->Layer() == Tuning; });
}

// In units of the mouse's axes.
Vec2 FreeLookInput::Drag() const
{
    if (std::ranges::any_of(Pointers::All(), &Pointer::isDragging)) // a slider, perhaps beside the finger
        return Vec2(0);
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.size() == 1)
        return IsOverTuning(touches[0].position) ? Vec2(0) : touches[0].movement / Input::PixelsPerMouseUnit;
    // With two or more fingers down the mouse is ignored as well, so a pinch zooms without turning
    // the view.
    if (!touches.empty() || !Input::IsHeld(Key::MouseLeft) || IsOverTuning(Input::MousePosition()))
        return Vec2(0);
    return {Input::Axis(XAxisName), Input::Axis(YAxisName)};
}

void FreeLookInput::OnFrame()
{
    constexpr float DegreesAUnit = 5;
    // Turn counts pitch downwards, hence the minus: a drag of (2, 1) adds 10 degrees of yaw and
    // takes 5 from the pitch.
    if (freeLookCamera)
        freeLookCamera->Turn(Drag() * Vec2(DegreesAUnit, -DegreesAUnit));
}

float FreeLookInput::GetShortestPath(float from, float to)
{
    // From 350 to 10 this gives 370, so a blend goes 20 degrees on and not 340 back.
    return from + Space::DeltaAngle(from, to);
}

void FreeLookInput::ResetCamera()
{
    if (freeLookCamera)
        StartRoutine(Reset());
}

Routine FreeLookInput::Reset()
{
    FreeLookCarCamera& camera = *freeLookCamera;
    const float fromYaw = camera.yaw, fromPitch = camera.pitch;
    const float toYaw = GetShortestPath(fromYaw, initialXAxisValue);
    for (float t = 0; t < resetDuration; t += Clock::GameFrame()) {
        // Reckoned from the stored start, so drags made meanwhile don't last. A duration of zero
        // skips the loop, and with it the division.
        camera.yaw = fromYaw + (toYaw - fromYaw) * t / resetDuration;
        camera.pitch = fromPitch + (initialYAxisValue - fromPitch) * t / resetDuration;
        co_await Wait::Frame();
    }
    // The loop ends short of its goal. This sets it exactly, and drops a full turn that
    // GetShortestPath may have added.
    camera.yaw = initialXAxisValue;
    camera.pitch = initialYAxisValue;
}
