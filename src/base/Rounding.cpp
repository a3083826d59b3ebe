/*
 * Templates hold each rule once for its types. `HalfToEven` works from the truncated value and its
 * exact remainder; `Saturate` deals with NaN and both ends before the cast, which then sees only
 * values that fit.
 */
#include "base/Rounding.h"

#include <cmath>
#include <limits>

template <typename Real>
static Real HalfToEven(Real value)
{
    const Real whole = std::trunc(value);
    const Real part = std::fabs(value - whole);
    // 2.5 has the even whole part 2 and stays there; 3.5 goes to 4 and -3.5 to -4.
    const bool up = part > Real(0.5) || (part == Real(0.5) && std::fmod(whole, Real(2)) != 0);
    return up ? whole + std::copysign(Real(1), value) : whole;
}

template <typename Whole>
static Whole Saturate(double value)
{
    // The largest 64-bit integer has no double of its own: its limit reads as the power of two above it.
    constexpr double lowest = static_cast<double>(std::numeric_limits<Whole>::min());
    // Exactly one above the largest whole number, so `end` itself is already out.
    constexpr double end = -lowest;
    if (std::isnan(value))
        return 0;
    if (value <= lowest)
        return std::numeric_limits<Whole>::min();
    if (value >= end)
        return std::numeric_limits<Whole>::max();
    return static_cast<Whole>(value);
}

double RoundHalfToEven(double value)
{
    return HalfToEven(value);
}

float RoundHalfToEvenSingle(double value)
{
    return HalfToEven(static_cast<float>(value));
}

double RoundHalfAwayFromZero(double value)
{
    return std::round(value);
}

int32_t SaturateToInt32(double value)
{
    return Saturate<int32_t>(value);
}

int64_t SaturateToInt64(double value)
{
    return Saturate<int64_t>(value);
}
