// The standard curve between colours as they are authored and light as it is summed, channel by channel.
#pragma once

#include "engine/core/Math.h"

#include <cmath>

namespace Srgb {

inline float ToLinear(float value)
{
    return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
}
inline float FromLinear(float value)
{
    return value <= 0.0031308f ? value * 12.92f : 1.055f * std::pow(value, 1 / 2.4f) - 0.055f;
}
inline Vec4 ToLinear(const Color& color) // alpha stays
{
    return {ToLinear(color.r), ToLinear(color.g), ToLinear(color.b), color.a};
}

}
