// Thirty days of a dealer who knows his trade: he always finds something to do, and comes on in the world as
// fast as the game's prices are meant to let him.
#include "play/Dealer.h"
#include "engine/core/Random.h"
#include "market/AuctionSpot.h"
#include "play/AdvertPlay.h"
#include "play/Experienced.h"
#include "state/Progress.h"

#include <gtest/gtest.h>

#include <map>
#include <ostream>

namespace {

struct Career {
    const char* economy;
    int32_t money, gems;
    std::map<int, int32_t> worth, level; // that whoever heeds the screen has, by day
};

std::ostream& operator<<(std::ostream& out, const Career& career)
{
    return out << career.economy;
}

class DealersJourney : public testing::TestWithParam<Career> {};

}

TEST_P(DealersJourney, PaysForThirtyDays)
{
    const Career& career = GetParam();
    AdvertPlay play(
        Experienced(career.economy, {{"Money", career.money}, {"Gems", career.gems}, {"Day", 1}}));
    Random::Shared() = Random(uint64_t(GTEST_FLAG_GET(random_seed)) + 30);
    Dealer dealer(play);
    for (int day = 1; day <= 30; ++day) {
        ASSERT_TRUE(dealer.LiveDay()) << dealer.diary;
        EXPECT_NE(dealer.errand, "") << dealer.diary;
        const Dealer::Day& today = dealer.today;
        ASSERT_GT(today.claimed + today.learnt + today.built + today.bought + today.sold, 0) << dealer.diary;
        const AuctionSpot& auction = *AuctionSpot::instance;
        EXPECT_EQ(auction.IsUnlocked(), Progress::Level() >= auction.UnlockLevel) << Progress::Level();
        if (const auto promised = career.worth.find(day); promised != career.worth.end()) {
            EXPECT_GT(dealer.Worth(), promised->second * 2 / 3) << dealer.diary;
            EXPECT_LT(dealer.Worth(), promised->second * 2) << dealer.diary;
            EXPECT_GE(Progress::Level(), career.level.at(day) / 2) << dealer.diary;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(
    InBothEconomies, DealersJourney,
    testing::Values(
        Career{"v1", 36000, 50, {{10, 107000}, {20, 245000}, {30, 500000}}, {{10, 4}, {20, 6}, {30, 6}}},
        Career{
            "v2", 19200, 200, {{10, 450000}, {20, 1400000}, {30, 3000000}}, {{10, 23}, {20, 40}, {30, 52}}}),
    [](const auto& tested) { return std::string(tested.param.economy); });
