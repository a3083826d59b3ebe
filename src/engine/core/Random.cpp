/*
 * Draws fractions from 0 to below 1, scripted ones first, and stretches them to the range asked
 * for.
 */
#include "engine/core/Random.h"

#include <algorithm>
#include <cmath>
#include <random>

// SplitMix64: one addition and a good mix, and every seed is as good as any other.
double Random::Next()
{
    if (!scripted.empty()) {
        const double fraction = scripted.front();
        scripted.pop_front();
        return fraction;
    }
    uint64_t mixed = state += 0x9E3779B97F4A7C15;
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
    mixed ^= mixed >> 31;
    // The upper 32 bits alone, so the most it gives is 1 - 2^-32.
    return double(mixed >> 32) * 0x1p-32;
}

float Random::Value()
{
    // Rounding to float can turn such a fraction into 1.
    constexpr float LastBelowOne = 0x1.fffffep-1f;
    return std::min(float(Next()), LastBelowOne);
}

float Random::Between(float from, float to)
{
    return float(from + (double(to) - from) * Next());
}

int32_t Random::WholeBetween(int32_t from, int32_t to)
{
    // In double, as the span may not fit an int32_t. From 1 to 6, a fraction of 0.5 gives 1 + 3 =
    // 4.
    return int32_t(from + std::floor((double(to) - from + 1) * Next()));
}

int32_t Random::Below(int32_t bound)
{
    return int32_t(std::max(bound, 0) * Next());
}

Random& Random::Shared()
{
    static Random shared(uint64_t(std::random_device()()) << 32 | std::random_device()());
    return shared;
}
