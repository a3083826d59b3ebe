#include "market/AuctionLotV2.h"

#include "economy/AuctionV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "economy/SeededRandom.h"
#include "market/AuctionSpot.h"
#include "market/MarketServiceV2.h"
#include "state/EconomyService.h"

#include <fmt/format.h>

using namespace Economy;

std::optional<AuctionLotV2> AuctionLotV2::Today(int32_t index)
{
    const EconomyProfileV2& profile = EconomyService::Profile();
    SeededRandom chance(MarketV2::Seed(EconomyService::SaveId(), MarketServiceV2::Day(),
                                       fmt::format("auction_lot{}", index)));
    const CarModelDefV2* model = AuctionV2::PickLot(profile, EconomyService::Catalog(), index, chance);
    if (!model)
        return {};
    const MarketCarV2 car = MarketV2::SpawnNormal(profile, *model, chance);
    return AuctionLotV2{car, AuctionV2::AiBids(profile, chance)};
}

bool AuctionLotV2::CanWinAny(int32_t money)
{
    const EconomyProfileV2& profile = EconomyService::Profile();
    for (int32_t index = 0; index < int32_t(profile.auction.hallOdds.size()); ++index) {
        const std::optional<AuctionLotV2> lot = Today(index);
        if (lot && AuctionV2::FinalWithoutPlayer(profile, lot->car.model->max, lot->rivalBids + 1) <=
                       money - AuctionSpot::GoldPrice())
            return true;
    }
    return false;
}
