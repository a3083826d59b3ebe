// How values run to their goal over time, for everything in the interface that moves.
#pragma once

#include "engine/core/Math.h"

#include <algorithm>
#include <cmath>

namespace Motion {

// Each takes the part of the time that has passed, 0 to 1.
inline float EaseOut(float part)
{
    const float rest = 1 - std::clamp(part, 0.0f, 1.0f);
    return 1 - rest * rest * rest;
}
inline float BackOut(float part, float beyond = 1.70158f) // a little too far, then back
{
    const float rest = std::clamp(part, 0.0f, 1.0f) - 1;
    return 1 + (beyond + 1) * rest * rest * rest + beyond * rest * rest;
}

// The part of its way that a value goes in a frame when it comes nearer and nearer to its goal.
inline float Approach(float rate, float seconds)
{
    return 1 - std::exp(-rate * seconds);
}

}
