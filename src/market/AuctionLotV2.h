// What comes under the hammer today, in the second economy: the same save, day and place in the evening
// always bring the same car.
#pragma once

#include "economy/MarketCarV2.h"

#include <optional>

struct AuctionLotV2 {
    Economy::MarketCarV2 car;
    int32_t rivalBids = 0;

    static std::optional<AuctionLotV2> Today(int32_t index);
    static bool CanWinAny(int32_t money); // with a ticket to pay first
};
