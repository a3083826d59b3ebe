// Offers run by the world's clock, which players can set: an offer's time is never longer than it was made.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace OfferTime {

inline constexpr int64_t Hour = 3600, Day = 24 * Hour;

int64_t Now(); // seconds since 1970, UTC

// A stored moment; -1: there is none.
int64_t Get(std::string_view key);
void Set(std::string_view key, int64_t moment);

// When a period began; -1: none runs. One that began with the clock ahead begins anew when it is set right.
int64_t Began(std::string_view key);

// Of a period that began at a moment; nothing below 0, nor more than the period.
int64_t Left(int64_t began, int64_t period);

std::string Text(int64_t seconds); // "23:59:59"

}
