// The second economy's weekdays, and what the markets tell the player in the morning.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace MarketNoticesV2 {

int32_t Weekday(int32_t day); // 0 to 6, from Monday; day 1 is one
std::string WeekdayName(int32_t day);
std::string DayLabel(int32_t day); // of the game's clock
std::string Clock(int32_t hour);   // "08:00 PM"

// What is told of them at this hour.
std::vector<std::string> MarketsToday();
std::string AuctionToday(); // empty: it isn't open today, or not to him

void AnnounceWhenFree(); // when no popup is open
void Announce();

}
