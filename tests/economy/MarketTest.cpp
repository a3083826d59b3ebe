#include "Fixture.h"
#include "economy/AuctionV2.h"
#include "economy/LaptopCarsV2.h"
#include "economy/MarketV2.h"
#include "economy/SealedCarV2.h"
#include "economy/SpecialOrdersV2.h"

#include <algorithm>
#include <numeric>
#include <set>
#include <string>

using namespace Economy;

using Market = EconomyTest;

TEST_F(Market, TheSameSaveSeesTheSameCars)
{
    const MarketV2::PlanRequest town = {
        .loc = MarketLocation::Town, .saveId = SaveId, .dayIndex = 12, .spots = 10};
    const std::pair<const char*, int32_t> expected[] = {
        {"rhenmark_gx6", 22270},   {"arden_summit", 87730},
        {"kestra_sora_ii", 15220}, {"aldren_regent", 12360},
        {"moravka_tramp", 27840},  {"", 0},
        {"norvik_fjord", 40950},   {"", 0},
        {"bolton_thunder", 59700}, {"brennwald_kiesel", 18870}};
    const MarketV2::Plan plan = MarketV2::DayPlan(profile, catalog, town);
    ASSERT_EQ(plan.size(), std::size(expected));
    for (size_t i = 0; i < plan.size(); i++) {
        EXPECT_EQ(plan[i] ? plan[i]->model->id : "", expected[i].first) << i;
        EXPECT_EQ(plan[i] ? plan[i]->ask : 0, expected[i].second) << i;
    }
    EXPECT_EQ(plan, MarketV2::DayPlan(profile, catalog, town));
}

TEST_F(Market, EveryPlaceKeepsItsRules)
{
    for (int32_t day = 0; day < 200; day++) {
        for (int32_t place = 0; place < 6; place++) {
            const MarketLocation loc = static_cast<MarketLocation>(place);
            const MarketV2::PlanRequest request = {
                .loc = loc, .saveId = SaveId, .dayIndex = day, .spots = 9, .budget = 9000, .reservedSpot = 4};
            std::vector<int32_t> models;
            for (const auto& car : MarketV2::DayPlan(profile, catalog, request)) {
                if (!car)
                    continue;
                models.push_back(car->model->ourCarId);
                EXPECT_TRUE(car->model->Usable() && CarCatalogV2::AllowedAt(*car->model, loc));
                EXPECT_EQ(car->isWreck, loc == MarketLocation::Scrapyard);
                EXPECT_EQ(car->estimatedRepairs > 0, car->isWreck);
            }
            std::ranges::sort(models);
            EXPECT_EQ(std::ranges::adjacent_find(models), models.end()) << "two cars of one model";
        }
    }
}

TEST_F(Market, TheTentsSpotIsFilledOnlyOnFullDays)
{
    MarketV2::PlanRequest town = {
        .loc = MarketLocation::Town, .saveId = SaveId, .dayIndex = 3, .spots = 9, .reservedSpot = 2};
    EXPECT_FALSE(MarketV2::DayPlan(profile, catalog, town)[2]);
    town.spots = 8;
    EXPECT_TRUE(MarketV2::DayPlan(profile, catalog, town)[2]);
    town.loc = MarketLocation::Scrapyard;
    town.spots = 2;
    town.reservedSpot = 1;
    EXPECT_FALSE(MarketV2::DayPlan(profile, catalog, town)[1]);
    town.spots = 0;
    EXPECT_TRUE(MarketV2::DayPlan(profile, catalog, town).empty());
}

TEST_F(Market, TheStarterCarStandsWhereItWasPut)
{
    MarketV2::PlanRequest town = {.loc = MarketLocation::Town,
                                  .saveId = SaveId,
                                  .dayIndex = 0,
                                  .spots = 9,
                                  .starterSpot = 6,
                                  .forceStarter = true,
                                  .budget = 19200};
    const MarketV2::Plan plan = MarketV2::DayPlan(profile, catalog, town);
    ASSERT_TRUE(plan[6]);
    EXPECT_EQ(plan[6]->model->id, "aldren_regent");
    EXPECT_EQ(plan[6]->state.dirt, 1);
    EXPECT_GE(plan[6]->km, 300000);
    const auto isStarter = [](const auto& car) { return car && car->model->id == "aldren_regent"; };
    EXPECT_EQ(std::ranges::count_if(plan, isStarter), 1);

    town.reservedSpot = 6;
    EXPECT_FALSE(MarketV2::DayPlan(profile, catalog, town)[6]) << "the tent needs the spot";
}

TEST_F(Market, SomethingIsAlwaysAffordable)
{
    const int32_t budget = 16000; // the most that anyone asks for the cheapest model
    for (int32_t day = 0; day < 100; day++) {
        const MarketV2::Plan plan = MarketV2::DayPlan(
            profile, catalog,
            {.loc = MarketLocation::Main, .saveId = SaveId, .dayIndex = day, .spots = 12, .budget = budget});
        EXPECT_TRUE(std::ranges::any_of(plan, [&](const auto& car) { return car && car->ask <= budget; }))
            << day;
    }
}

TEST_F(Market, CheapCarsStandFarOff)
{
    const std::vector<double> distance = {5, 50, 20, 80, 10, 60, 30, 70};
    double near = 0;
    double far = 0;
    for (int32_t day = 0; day < 100; day++) {
        const MarketV2::Plan plan = MarketV2::DayPlan(profile, catalog,
                                                      {.loc = MarketLocation::Town,
                                                       .saveId = SaveId,
                                                       .dayIndex = day,
                                                       .spots = 8,
                                                       .spotDistance = distance});
        near += plan[0]->ask;
        far += plan[3]->ask;
    }
    EXPECT_GT(near, 5 * far);
}

TEST_F(Market, PlacesKeepTheirHours)
{
    struct Case {
        MarketLocation loc;
        int32_t day;
        double hour;
        bool isOpen;
    };
    const Case cases[] = {{MarketLocation::Town, 1, 6, true},         {MarketLocation::Town, 1, 23, false},
                          {MarketLocation::Main, 2, 19.9, true},      {MarketLocation::Main, 2, 20, false},
                          {MarketLocation::Main, 3, 12, false},       {MarketLocation::City, 4, 9.9, false},
                          {MarketLocation::Auction, -1, 12, true}, // the day before a week is its last
                          {MarketLocation::Highlands, 12, 22.9, true}};
    for (const Case& c : cases)
        EXPECT_EQ(MarketV2::IsOpen(profile, c.loc, c.day, c.hour), c.isOpen) << c.day << " " << c.hour;
}

TEST_F(Market, TheLaptopOffersCarsForThePlayersMoney)
{
    using Offer = std::pair<std::string, int32_t>;
    const auto list = [&](int32_t refresh, int32_t money) {
        std::vector<Offer> offers;
        for (const LaptopCarV2& offer : LaptopCarsV2::List(profile, catalog, SaveId, 12, refresh, money))
            offers.emplace_back(offer.car.model->id, offer.Price());
        return offers;
    };
    const std::vector<Offer> first = {
        {"aldren_regent", 9900}, {"brennwald_kiesel", 15640}, {"lucetta_bambina", 26130}};
    const std::vector<Offer> second = {
        {"aldren_regent", 9200}, {"kestra_sora_ii", 14460}, {"moravka_tramp", 24120}};
    EXPECT_EQ(list(0, 19200), first);
    EXPECT_EQ(list(1, 19200), second);
    EXPECT_EQ(LaptopCarsV2::Discounted(profile, 9900), 8420);
    EXPECT_EQ(list(0, 0).size(), 3u) << "even without money there is something to look at";

    catalog.resize(2);
    EXPECT_EQ(list(0, 19200).size(), 2u);
}

TEST_F(Market, TheLaptopHasOtherCarsForTheRichToo)
{
    for (const int32_t money : {7'000'000, 25'000'000}) {
        std::set<std::string> models;
        for (int32_t refresh = 0; refresh < 20; refresh++) {
            const int32_t counts = LaptopCarsV2::MoneyFor(profile, catalog, SaveId, 12, refresh, money);
            for (const LaptopCarV2& offer : LaptopCarsV2::List(profile, catalog, SaveId, 12, refresh, counts))
                models.insert(offer.car.model->id);
        }
        EXPECT_GT(models.size(), 15u) << money;
    }
    EXPECT_EQ(LaptopCarsV2::MoneyFor(profile, catalog, SaveId, 12, 0, 19200), 19200);
}

TEST_F(Market, TentsHoldWhatTheirOddsSay)
{
    int32_t drawn[5] = {};
    for (int32_t day = 0; day < 5000; day++) {
        const auto car = SealedCarV2::Reveal(profile, catalog, SaveId, day, MarketLocation::Highlands);
        ASSERT_TRUE(car);
        EXPECT_NE(car->model->tier, TierV2::G);
        drawn[SealedCarV2::Band(profile, car->model->max)]++;
    }
    const std::vector<double> odds = SealedCarV2::PriceOdds(profile, catalog, MarketLocation::Highlands);
    EXPECT_NEAR(std::accumulate(odds.begin(), odds.end(), 0.0), 100, 1e-9);
    for (size_t band = 0; band < odds.size(); band++)
        EXPECT_NEAR(drawn[band] / 50.0, odds[band], 3);

    EXPECT_TRUE(SealedCarV2::TentDay(profile, MarketLocation::Scrapyard, 7));
    EXPECT_FALSE(SealedCarV2::TentDay(profile, MarketLocation::Auction, 1));
    EXPECT_EQ(SealedCarV2::WithAd(profile, SealedCarV2::PriceGems(profile, MarketLocation::Town)), 380);
}

TEST_F(Market, AuctionsRoundTheirPricesToEven)
{
    profile.auction.startRate = 0.45;
    EXPECT_EQ(AuctionV2::Start(profile, 10010), 4504);
    EXPECT_EQ(AuctionV2::Start(profile, 10030), 4514);
    EXPECT_EQ(AuctionV2::FinalWithoutPlayer(profile, 10030, 0), 4514);
    profile.auction.hallOdds = {{0, 0, 0, 0, 1}};
    SeededRandom rng(3);
    EXPECT_EQ(AuctionV2::PickLot(profile, catalog, 9, rng)->tier, TierV2::E);
}

TEST_F(Market, CustomersAskForWhatTheirLevelAllows)
{
    using namespace SpecialOrdersV2;
    EXPECT_EQ(TiersFor(profile, 1).at(0).tier, TierV2::A);
    EXPECT_EQ(TiersFor(profile, 25).size(), 2u);

    const std::optional<SpecialOrderV2> order = Create(profile, catalog, SaveId, 4, 1000, 8);
    ASSERT_TRUE(order);
    const CarModelDefV2* const model = CarCatalogV2::FindById(catalog, order->modelId);
    EXPECT_EQ(model->tier, TierV2::A);
    EXPECT_EQ(order->deadlineMinute, 72 * 60 + 1000);
    EXPECT_TRUE(Matches(*order, model, order->maxKm, false));
    EXPECT_FALSE(Matches(*order, model, order->maxKm + 1, false));
    EXPECT_FALSE(Matches(*order, model, 0, true));
    EXPECT_EQ(Payout(profile, *model, 10000), 13650);

    const double gap = GapMinutes(profile, SaveId, 4);
    EXPECT_TRUE(gap >= 2 * 1440 && gap < 3 * 1440);
    profile.orders.requests.gapDays.clear(); // as an override may
    EXPECT_EQ(GapMinutes(profile, SaveId, 4), gap);
}
