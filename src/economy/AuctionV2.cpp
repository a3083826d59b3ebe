/*
 * Prices are shares of a model's maximum, rounded to whole amounts with halves to even. The model
 * and the number of bids come from the caller's generator, so the order of calls affects both.
 */
#include "economy/AuctionV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketCarV2.h"
#include "economy/SeededRandom.h"

namespace Economy {

const CarModelDefV2* AuctionV2::PickLot(const EconomyProfileV2& p, const std::vector<CarModelDefV2>& catalog,
                                        int32_t lot, SeededRandom& rng)
{
    const auto usable = CarCatalogV2::UsableModels(catalog);
    return MarketV2::PickModel(usable, MarketLocation::Auction, p.AuctionHallOdds(lot), rng, {}, false);
}

int32_t AuctionV2::Start(const EconomyProfileV2& p, int32_t max)
{
    return SaturateToInt32(RoundHalfToEven(p.auction.startRate * max));
}

int32_t AuctionV2::AiBids(const EconomyProfileV2& p, SeededRandom& rng)
{
    return rng.Range(p.auction.aiBids.at(0), p.auction.aiBids.at(1));
}

int32_t AuctionV2::FinalWithoutPlayer(const EconomyProfileV2& p, int32_t max, int32_t aiBids)
{
    const double start = p.auction.startRate * max;
    // Each bid adds a share of the first price, not of the last bid: a start of 500, a step of 0.1
    // and 3 bids give 650.
    return SaturateToInt32(RoundHalfToEven(start + p.auction.bidStep * (start * aiBids)));
}

}
