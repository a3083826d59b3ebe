// Turns a FreeLookCarCamera with the mouse or a finger, and brings it back to where it began.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>

class FreeLookCarCamera;

class FreeLookInput final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<FreeLookCarCamera> freeLookCamera; // the one beside it, if none is named
    std::string XAxisName = "Mouse X", YAxisName = "Mouse Y";
    float resetDuration = 1; // seconds

    void BeginHere(); // a reset leads back to this view
    void ResetCamera();

    static float GetShortestPath(float from, float to); // an angle like `to`, less than half a turn away
    static bool IsOverTuning(const Vec2& pixels);       // an element that needs drags and wheel for itself

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Vec2 Drag() const;
    Routine Reset();

    float initialXAxisValue = 0, initialYAxisValue = 0; // degrees
};
