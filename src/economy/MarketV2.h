// Which cars stand at a market on a day, in what condition and at what price.
//
// A plan depends on nothing but the save id, the day, the place and its layout. Whatever draws here keeps the
// order of its draws: another order gives the same save other cars.
#pragma once

#include "economy/MarketCarV2.h"
#include "economy/MarketLocation.h"
#include "economy/SeededRandom.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace Economy {

namespace MarketV2 {

using Plan = std::vector<std::optional<MarketCarV2>>; // one entry for each spot of a market

// Cheap cars tend to the far spots; their order by price is blurred by this many ranks either way.
inline constexpr double PriceRankNoise = 2.5;

struct PlanRequest {
    MarketLocation loc = MarketLocation::Town;
    std::string_view saveId;
    int32_t dayIndex = 0;
    int32_t spots = 0;
    int32_t starterSpot = -1;
    bool forceStarter = false;
    int32_t budget = -1;       // the player's money in the morning; below 0 nothing need be affordable
    int32_t reservedSpot = -1; // where a tent can stand
    std::span<const double> spotDistance = {}; // metres from the entrance, for each spot
};

Plan DayPlan(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
             const PlanRequest& request);

struct Hours {
    int32_t opens, closes;
};
Hours HoursOf(const EconomyProfileV2& p, MarketLocation loc); // on the days on which it opens
bool IsOpen(const EconomyProfileV2& p, MarketLocation loc, int32_t dayIndex, double hour);

std::string_view MarketKey(MarketLocation loc); // names the place in seeds and stored keys

int32_t WeekdayFromSunday(int32_t dayIndex); // 0 to 6, as the profile counts them

// Sees to it that one car is within `budget`, if any model can be. The car at `keepSpot` stays, and
// `reservedSpot` is left alone.
void EnsureAffordable(const EconomyProfileV2& p, Models usable, MarketLocation loc, SeededRandom& rng,
                      Plan& plan, int32_t budget, int32_t keepSpot, int32_t reservedSpot);

void RankByDistance(Plan& plan, std::span<const double> spotDistance, SeededRandom& rng, int32_t keepSpot,
                    int32_t reservedSpot);

}

}
