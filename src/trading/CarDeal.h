// The price of the car that a talk is about. The panel of the talk owns it: chat and dials show it, and the
// car changes hands at it.
#pragma once

#include <cstdint>

struct CarDeal {
    int32_t baseAskingPrice = 0;           // when the talk began
    int32_t askingPrice = baseAskingPrice; // now
    int32_t negotiationAttempts = 0;       // offers that were refused, in the first economy
    int32_t telemetryOfferRounds = 0;      // all that were made
};
