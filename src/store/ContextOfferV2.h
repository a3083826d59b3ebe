// An offer of just what the player lacks at that moment.
#pragma once

#include <cstdint>

namespace ContextOfferV2 {

// Whether there was one.
bool ShowCoins(int32_t missing);
bool ShowGems(int32_t missing);

}
