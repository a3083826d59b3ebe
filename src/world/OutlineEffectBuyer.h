// Makes a thing glow while it is on, so that the player finds it.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class OutlineEffectBuyer final : public Component {
    MEMBERS_BY_NAME

public:
    Color endColor{1, 0.92156863f, 0.015686275f, 1};
    float pulseSpeed = 2;  // radians a second
    bool AutoStart = true; // as soon as it is switched on
    bool isEnabled = false;

    void Enable() { isEnabled = true; }
    void Disable() { isEnabled = false; }
};
