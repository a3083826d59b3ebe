// What comes under the hammer, and how far the computer's bidders go.
//
// A lot is drawn from one generator: its model, then its condition (`MarketV2::SpawnNormal`), then the bids.
#pragma once

#include "economy/CarCatalogV2.h"

#include <cstdint>
#include <vector>

namespace Economy {

class SeededRandom;
struct EconomyProfileV2;

namespace AuctionV2 {

// The lot's model, or null when none may come.
const CarModelDefV2* PickLot(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                             int32_t lot, SeededRandom& rng);

int32_t Start(const EconomyProfileV2& p, int32_t max); // the first price of a model with this maximum
int32_t AiBids(const EconomyProfileV2& p, SeededRandom& rng);
int32_t FinalWithoutPlayer(const EconomyProfileV2& p, int32_t max, int32_t aiBids);

}

}
