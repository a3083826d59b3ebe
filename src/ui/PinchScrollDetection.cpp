#include "ui/PinchScrollDetection.h"

#include "engine/core/Members.h"
#include "engine/input/Input.h"

#include <algorithm>

KIND(PinchScrollDetection, Component)
{
    FIELD(speed);
}

Event<float> PinchScrollDetection::OnPinch;

namespace {

constexpr float ScrollPerNotch = 120; // as far as fingers move apart for the same zoom

}

void PinchScrollDetection::OnFrame()
{
    if (const float notches = Input::Axis("Mouse ScrollWheel") * 10; notches != 0)
        OnPinch.Raise(notches * ScrollPerNotch * speed);
    for (const Touch& touch : Input::Touches())
        Follow(touch);
}

// Fingers that are lifted meanwhile would count for ever.
void PinchScrollDetection::OnDisabled()
{
    fingers = {};
    touchCount = 0;
    prevMagnitude = 0;
}

void PinchScrollDetection::Follow(const Touch& touch)
{
    auto finger = std::ranges::find_if(
        fingers, [&touch](const Finger& each) { return each.isDown && each.id == touch.finger; });
    if (touch.phase == Touch::Phase::Began && finger == fingers.end()) {
        finger = std::ranges::find(fingers, false, &Finger::isDown);
        if (finger == fingers.end())
            return;
        *finger = {touch.finger, true, touch.position};
        ++touchCount;
        return;
    }
    if (finger == fingers.end())
        return;
    const bool isSecond = finger != fingers.begin();
    const bool hasMoved = finger->position != touch.position;
    finger->position = touch.position;
    if (touch.phase == Touch::Phase::Ended) {
        finger->isDown = false;
        --touchCount;
        prevMagnitude = 0;
    } else if (hasMoved && isSecond && touchCount == 2) {
        const float distance = glm::distance(fingers[0].position, fingers[1].position);
        const float before = prevMagnitude == 0 ? distance : prevMagnitude;
        prevMagnitude = distance;
        OnPinch.Raise((before - distance) * speed);
    }
}
