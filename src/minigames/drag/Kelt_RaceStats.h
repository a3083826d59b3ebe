// How a car is driven in a drag race, how well it was, and what came of it.
#pragma once

#include <cstdint>

enum class ControlState : uint8_t { Disabled, RevEngine, Enabled };
enum class ShiftQuality : uint8_t { Bad, Good, Perfect };
using LaunchQuality = ShiftQuality;

struct Kelt_RaceStats {
    float totalTime = 0;     // seconds
    float totalDistance = 0; // metres
    float timeFrom0to100 = 0;
};
