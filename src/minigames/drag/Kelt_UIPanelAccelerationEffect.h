// Lets a part of the race's display swell with the car's push and tremble with its speed.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Rectangle;

class Kelt_UIPanelAccelerationEffect final : public Component {
    MEMBERS_BY_NAME

public:
    float scaleMultiplier = 0.002f;
    float minScale = 0.95f, maxScale = 1.05f;
    float shakeFrequency = 2;
    float shakeMagnitude = 5; // units
    // What a start or a shift does to the camera's view
    float fovBumpBadShift = 1, fovBumpGoodShift = 1, fovBumpPerfectShift = 1;
    float fovBumpBadLaunch = 1, fovBumpGoodLaunch = 1, fovBumpPerfectLaunch = 1;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void Listen();
    static void Kick(float factor);

    float previousSpeed = 0;
    Vec3 initialScale{1};
    Vec2 initialPosition{0};
    bool isListening = false;
};
