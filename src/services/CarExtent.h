// How a car lies before the automatic wash's gantry.
#pragma once

#include "engine/core/Math.h"

#include <optional>

class SceneObject;

// In the world: the middle between the two upright brushes at rest, and the directions from there.
struct GantryAxes {
    Vec3 centre, across, along; // from the right brush to the left one, and along the tunnel
    float restHalf;             // metres from the middle to either brush
};

// How far the car's solid shape reaches across and along from there, and its heights.
struct CarExtent {
    float minA, maxA, minL, maxL, minY, maxY;

    static std::optional<CarExtent> Of(const SceneObject& car, const GantryAxes& axes);
};
