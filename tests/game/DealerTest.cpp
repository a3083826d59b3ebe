// Thirty days of a dealer who knows his trade: he always finds something to do, and comes on in the world.
#include "play/Dealer.h"
#include "engine/core/Random.h"
#include "engine/prefs/Prefs.h"
#include "market/AuctionSpot.h"
#include "play/AdvertPlay.h"
#include "play/Experienced.h"
#include "state/Progress.h"
#include "state/cars/OwnedCars.h"

#include <gtest/gtest.h>

class DealersJourney : public testing::TestWithParam<const char*> {};

TEST_P(DealersJourney, PaysForThirtyDays)
{
    constexpr int32_t Begun = 36000, VillageCar = 10000; // coins
    AdvertPlay play(Experienced(GetParam(), {{"Money", Begun}, {"Gems", 50}, {"Day", 1}}));
    Random::Shared() = Random(30);
    Dealer dealer(play);
    for (int day = 0; day < 30; ++day) {
        ASSERT_TRUE(dealer.LiveDay()) << dealer.diary;
        const auto [claimed, learnt, built, bought, sold] = dealer.today;
        const bool canTrade = !OwnedCars::Ids().empty() || Prefs::GetInt("Money") >= VillageCar;
        ASSERT_TRUE(claimed + learnt + built + bought + sold > 0 || canTrade) << dealer.diary;
        const AuctionSpot& auction = *AuctionSpot::instance;
        EXPECT_EQ(auction.IsUnlocked(), Progress::Level() >= auction.UnlockLevel) << Progress::Level();
    }
    EXPECT_GT(Prefs::GetInt("Money"), Begun) << dealer.diary;
    EXPECT_GE(Progress::Level(), 4) << dealer.diary;
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, DealersJourney, testing::Values("v1", "v2"),
                         [](const auto& tested) { return std::string(tested.param); });
