// The markets of the second economy: when they are open, what each of their spots offers today, and what has
// become of it since the morning.
#pragma once

#include "economy/MarketCarV2.h"

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class TriggerCarSpawn;

namespace MarketServiceV2 {

using Economy::MarketLocation;

// The calendar that the markets follow. Without a clock it is noon.
int32_t Day();
double Hour();
double GameMinuteNow(); // since midnight of day 0
bool TutorialDays();    // the first ones, in which sellers are patient

int32_t UnlockLevel(MarketLocation loc);
bool Unlocked(MarketLocation loc);
bool IsOpenNow(MarketLocation loc);

// The car of one of so many spots; none when it has none today, or no longer.
std::optional<Economy::MarketCarV2> CarAt(MarketLocation loc, int32_t spot, int32_t spots,
                                          int32_t starterSpot);
void SetSpotDistances(MarketLocation loc, std::vector<double> distances); // metres from the entrance
void SetTentSpot(MarketLocation loc, int32_t spot);
int32_t Budget(MarketLocation loc, int32_t day); // the money with which the player came to that day's market

// What has become of spots today; everything is forgotten overnight.
using SpotMarks = std::vector<std::pair<int32_t, std::string>>; // in the order in which they were made
SpotMarks Marks(MarketLocation loc);
void SetMark(MarketLocation loc, int32_t spot, std::string_view mark);
void MarkBought(MarketLocation loc, int32_t spot);
void MarkSellerLeft(MarketLocation loc, int32_t spot);
void LockPrice(MarketLocation loc, int32_t spot, int32_t price, bool discounted);
bool IsBought(MarketLocation loc, int32_t spot);
bool IsPriceLocked(MarketLocation loc, int32_t spot);
bool IsDiscounted(MarketLocation loc, int32_t spot);

// The tent with a sealed car, which takes the place of one seller on some days.
bool SealedCarLevel();
bool TentThisVisit(MarketLocation loc);
bool SealedTentNow(MarketLocation loc);
bool IsTentSpot(MarketLocation loc, int32_t spot);
std::string SealedFirstKey(MarketLocation loc);
bool SealedFirstOpened(MarketLocation loc);
void MarkSealedFirstOpened(MarketLocation loc);

MarketLocation LocationOf(const TriggerCarSpawn& group);

}
