// The markets of the second economy, and the calendar that they follow.
#pragma once

#include <cstdint>

namespace MarketServiceV2 {

int32_t Day();
double GameMinuteNow(); // since midnight of day 0

}
