// Where things stand in room that they don't fill.
#pragma once

#include "engine/core/ValueTypes.h"

// Numbered line by line from the upper left.
enum class Alignment : uint8_t {
    UpperLeft,
    Upper,
    UpperRight,
    Left,
    Center,
    Right,
    LowerLeft,
    Lower,
    LowerRight
};
ENUM_NAMES(Alignment, {"UpperLeft", Alignment::UpperLeft}, {"Upper", Alignment::Upper},
           {"UpperRight", Alignment::UpperRight}, {"Left", Alignment::Left}, {"Center", Alignment::Center},
           {"Right", Alignment::Right}, {"LowerLeft", Alignment::LowerLeft}, {"Lower", Alignment::Lower},
           {"LowerRight", Alignment::LowerRight});

// 0 left or top, 0.5 in the middle, 1 right or bottom.
inline float PartAlong(Alignment alignment, int axis)
{
    return float(axis == 0 ? int(alignment) % 3 : int(alignment) / 3) / 2;
}
