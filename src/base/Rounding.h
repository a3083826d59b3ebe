// Rounding and conversions to whole numbers, each with one stated rule.
//
// The saturating conversions hold values outside the target's range at its ends and turn NaN into 0,
// where a plain cast would be undefined.
#pragma once

#include <cstdint>

// To the nearest whole number, halves to the even neighbour, whatever the thread's rounding mode is.
double RoundHalfToEven(double value);

// The same after narrowing to single precision first.
float RoundHalfToEvenSingle(double value);

// To the nearest whole number, halves away from zero.
double RoundHalfAwayFromZero(double value);

int32_t SaturateToInt32(double value); // cuts toward zero
int64_t SaturateToInt64(double value); // cuts toward zero
