// What the rented billboards earn a night in the second economy, in coins.
#pragma once

#include <cstdint>

namespace BillboardsV2 {

int32_t PerSpotPerDay(int32_t ourSpots); // each, where there are so many
int32_t MostPerNight(int32_t office);    // with all of them, at that level of the office
int32_t NightIncome();

}
