/*
 * Fixed pseudo-random values at whole-number points are blended along x on two edges of a cell,
 * then along y between those, so cells meet without a jump.
 */
#include "base/Noise.h"

#include <cmath>
#include <cstdint>

static float Corner(int32_t x, int32_t y)
{
    uint32_t hash = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return float((hash ^ (hash >> 16)) & 0xFFFFu) / 65535.0f;
}

static float Ease(float part)
{
    // The slope is 0 at both ends, which hides the seams between cells.
    return part * part * (3 - 2 * part);
}

float SmoothNoise(float x, float y)
{
    const float left = std::floor(x), low = std::floor(y);
    const auto column = int32_t(left), row = int32_t(low);
    const float across = Ease(x - left), up = Ease(y - low);
    const float below = std::lerp(Corner(column, row), Corner(column + 1, row), across);
    const float above = std::lerp(Corner(column, row + 1), Corner(column + 1, row + 1), across);
    return std::lerp(below, above, up);
}
