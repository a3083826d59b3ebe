// The way of a car that turns round between two kerbs: forwards to the left, back to the right, and forwards
// again into the lane that leads back.
#pragma once

#include "engine/core/Math.h"

class StreetTurn {
public:
    static constexpr float Length = 14.5f; // metres
    static constexpr float Room = 4.5f;    // that it needs before where it ends, to swing out

    explicit StreetTurn(float metresBetweenLanes);

    Pose Before(float metresToGo) const; // in the space of where it ends
    bool IsBackwards(float metresToGo) const;
    float ToNextStop(float metresToGo) const;

private:
    float bend; // radians by which each of the moves forwards turns
};
