// An element comes in from the side when it is shown, on game time.
#pragma once

#include "engine/core/Component.h"
#include "engine/render/Curve.h"

class Rectangle;

class UIFlyIn final : public Component {
    MEMBERS_BY_NAME

public:
    float duration = 0.8f;
    float offset = 1000;
    bool fromLeft = true;
    Curve easeCurve{{{0, 0, 0, 0}, {1, 1, 0, 0}}};

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    Routine FlyIn();

    Ref<Rectangle> rectTransform;
    Vec2 initialPos{0};
    RoutineHandle flight;
};
