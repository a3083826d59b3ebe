// What players call cars, places, tiers and people of the second economy; cars have names in both.
#pragma once

#include "economy/TierV2.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace NamesV2 {

std::string Car(int32_t carId); // empty for an unknown model
int32_t Year(int32_t carId);    // 0 for an unknown one

std::string Drive(std::string_view propulsion); // "RWD"
std::string Market(int32_t location);
std::string HillScrapyard();
std::string Worker(int32_t worker);
std::string Tier(Economy::TierV2 tier);
std::string Feature(std::string_view key); // "orders"; any other key is its own name

}
