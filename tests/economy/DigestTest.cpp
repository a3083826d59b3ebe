// Players' saves depend on every build giving the same values, down to the last bit. One number stands for
// thousands of them: when it changes, players see other cars.
#include "Fixture.h"
#include "economy/AuctionV2.h"
#include "economy/BuyNegotiationV2.h"
#include "economy/CarValueV2.h"
#include "economy/LaptopCarsV2.h"
#include "economy/MarketV2.h"
#include "economy/SealedCarV2.h"
#include "economy/SellNegotiationV2.h"
#include "economy/ServicesV2.h"
#include "economy/SpecialOrdersV2.h"

#include <bit>

using namespace Economy;

namespace {

class Digest {
public:
    uint64_t value = 0xCBF29CE484222325;

    void Add(uint64_t number) { value = (value ^ number) * 0x100000001B3; }
    void Add(int32_t number) { Add(static_cast<uint64_t>(number)); }
    void Add(double number) { Add(std::bit_cast<uint64_t>(number)); }

    void Add(const CarStateV2& state)
    {
        for (int32_t part = 0; part < PartsV2::Count; part++) {
            Add(state.body[part]);
            Add(state.coat[part]);
        }
        Add(state.fuel);
        Add(state.dirt);
    }

    void Add(const std::optional<MarketCarV2>& car)
    {
        Add(car ? car->model->slot : 0);
        if (!car)
            return;
        Add(car->state);
        Add(car->km);
        Add(car->ask);
        Add(car->estimatedRepairs);
    }
};

}

using Digests = EconomyTest;

TEST_F(Digests, EveryBuildDrawsTheSameDays)
{
    Digest digest;
    const std::vector<double> distance = {8, 30, 12, 44, 16, 20, 36, 24, 40, 28};
    for (int32_t day = 0; day < 300; day++) {
        for (int32_t place = 0; place < 6; place++) {
            const MarketLocation loc = static_cast<MarketLocation>(place);
            const MarketV2::PlanRequest request = {.loc = loc,
                                                   .saveId = SaveId,
                                                   .dayIndex = day,
                                                   .spots = 7 + day % 4,
                                                   .starterSpot = day % 5,
                                                   .forceStarter = day % 3 == 0,
                                                   .budget = 400 * day,
                                                   .reservedSpot = day % 9 - 1,
                                                   .spotDistance = distance};
            for (const std::optional<MarketCarV2>& car : MarketV2::DayPlan(profile, catalog, request))
                digest.Add(car);
            digest.Add(SealedCarV2::Reveal(profile, catalog, SaveId, day, loc));
        }
        for (const LaptopCarV2& offer : LaptopCarsV2::List(profile, catalog, SaveId, day, day % 3, 900 * day))
            digest.Add(std::optional(offer.car));
        SeededRandom rng(static_cast<uint64_t>(day));
        digest.Add(AuctionV2::PickLot(profile, catalog, day % 4, rng)->slot);
        digest.Add(AuctionV2::AiBids(profile, rng));
        digest.Add(SpecialOrdersV2::Create(profile, catalog, SaveId, day, day, day % 50)->deadlineMinute);
        digest.Add(SpecialOrdersV2::GapMinutes(profile, SaveId, day));
    }
    EXPECT_EQ(digest.value, 16596347316620389193u);
}

TEST_F(Digests, EveryBuildAgreesOnPricesAndChances)
{
    Digest digest;
    SeededRandom rng(1);
    for (int32_t i = 0; i < 3000; i++) {
        const CarModelDefV2& model = catalog[rng.Index(catalog.size())];
        const CarStateV2 state = MarketV2::SpawnNormal(profile, model, rng).state;
        const double value = CarValueV2::Value(profile, model.max, state);
        const int32_t listing = static_cast<int32_t>(value * rng.Range(0.8, 1.5));
        const int32_t offer = SellNegotiationV2::FirstOffer(profile, model.max, model.tier, value, listing);
        digest.Add(value);
        digest.Add(offer);
        digest.Add(SellNegotiationV2::ChancePercent(profile, offer, listing, i % 4, i % 3));
        digest.Add(
            SellNegotiationV2::ClientWaitSec(profile, 9, 9, value, listing, state.Condition(), 0.1, true));
        digest.Add(BuyNegotiationV2::GuaranteedGems(
            profile, BuyNegotiationV2::ChancePercent(profile, listing, offer, i % 2 * offer / 2)));
        digest.Add(ServicesV2::Repair(profile, model.max, state.body));
        digest.Add(ServicesV2::TouchUp(profile, model.max, state.coat));
        digest.Add(ServicesV2::FullRepaint(profile, model.max, state.dirt));
        digest.Add(PartsV2::WithMean(state.body, state.dirt).Mean());
    }
    EXPECT_EQ(digest.value, 10640941448875456886u);
}
