// An arrow on the screen that leads the player to a thing: round walls, and also when it is behind him.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/nav/WayOnFoot.h"

#include <optional>

class Rectangle;

namespace Hearthforge {

class TargetPointer final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<TargetPointer> Instance;

    Ref<Rectangle> arrow; // points to the right; its canvas has the screen's size
    float size = 30;      // in units of the canvas, as all places on it
    Ref<SceneObject> PointedTarget;
    bool hoverOnScreen = true;
    float distanceAbove = 20; // metres from the target to the point that it shows
    float hoverAngle = 270;   // degrees, in which direction from the target
    float blindSpot = 0.5f;   // of the screen, in its middle: there nothing behind him is shown

    // Degrees clockwise from the right, with y growing downwards.
    static float CalculateAngle(float x1, float y1, float x2, float y2);
    // Where the line from the middle of a screen to a point beyond it crosses the edge, less half the arrow.
    Vec2 ProjectToEdge(const Vec2& screen, const Vec2& point) const;

protected:
    void OnCreated() override { Instance = this; }
    void OnLateFrame() override;
    void OnDisabled() override;

private:
    struct Arrow {
        Vec2 place{0}; // from the upper left corner
        float angle = 0;
        bool isCentered = true; // or its tail is there
    };
    // At the target, or where a wall is before it, at the first turn on the way. False: nothing to show.
    bool Aim(const std::optional<Vec3>& turn, const Vec2& screen, Arrow& shown) const;

    WayOnFoot onFoot;
};

}
