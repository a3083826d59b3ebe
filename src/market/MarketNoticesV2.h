// What the markets tell the player in the morning.
#pragma once

#include <cstdint>
#include <string>

namespace MarketNoticesV2 {

std::string DayLabel(int32_t day);
void AnnounceWhenFree();

}
