// A value that changes along a line, such as over the hours of a day, through keys with slopes.
#pragma once

#include "engine/core/Math.h"

#include <string_view>
#include <vector>

struct CurveKey {
    float time = 0;
    float value = 0;
    float slopeIn = 0;
    float slopeOut = 0;
    bool operator==(const CurveKey&) const = default;
};

class Curve {
public:
    Curve() = default;
    Curve(std::vector<CurveKey> curveKeys) : keys(std::move(curveKeys)) {} // NOLINT: keys are what it is

    std::vector<CurveKey> keys; // by time
    float At(float time) const; // level before the first key and after the last; without keys 0
};

bool ValueFromText(Curve& curve, std::string_view text); // "time value, time value, ...", level at each key

struct ColorKey {
    float time = 0;
    Color color;
};

// Colours between keys, blended in straight lines.
struct Gradient {
    std::vector<ColorKey> keys; // by time
    Color At(float time) const;
};

bool ValueFromText(Gradient& gradient, std::string_view text); // "time #RRGGBB, time #RRGGBB, ..."
