// Thirty days of a dealer who knows his trade: he always finds something to do, and comes on in the world as
// fast as the game's prices are meant to let him. They are lived ten by ten, side by side: each stretch
// begins with what the one before it promises.
#include "play/Dealer.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/Random.h"
#include "market/AuctionSpot.h"
#include "play/AdvertPlay.h"
#include "play/Experienced.h"
#include "state/Progress.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <numeric>
#include <ostream>

namespace {

constexpr int Stretch = 10; // days

struct Career {
    const char* economy;
    bool hasCurve;
    int32_t gems;
    struct Milestone {
        int32_t worth, level;
        int32_t office = 0, house = 0, builtFor = 0; // their levels, and what he paid for them
    };
    std::array<Milestone, 4> milestones; // of whoever heeds the screen, a stretch apart
};
constexpr Career careers[]{
    {"v1", false, 50, {{{36000, 0}, {107000, 4}, {245000, 6}, {500000, 6}}}},
    {"v2", true, 200, {{{19200, 1}, {450000, 23}, {1400000, 40, 2, 2, 1160000}, {3000000, 52}}}},
};

struct Part {
    const Career& career;
    size_t number;
};

std::ostream& operator<<(std::ostream& out, const Part& part)
{
    return out << part.career.economy << "FromDay" << part.number * Stretch + 1;
}

// The second economy counts levels by experience, the first one stores them.
int32_t ExperienceOf(int32_t level)
{
    const std::vector<int32_t> curve = Economy::DefaultLevelCurve();
    return std::accumulate(curve.begin(), curve.begin() + std::max(level - 1, 0), 0);
}

class DealersJourney : public testing::TestWithParam<Part> {};

}

TEST_P(DealersJourney, PaysForItself)
{
    const auto& [career, part] = GetParam();
    const Career::Milestone &first = career.milestones[part], &promised = career.milestones[part + 1];
    const int dayBefore = int(part) * Stretch;
    AdvertPlay play(
        Experienced(career.economy, {{"Money", first.worth - first.builtFor},
                                     {"DealershipUpgradeLevel", first.office},
                                     {"HouseUpgradeLevel", first.house},
                                     {"Gems", career.gems},
                                     {"PlayerLevel", first.level},
                                     {"Experience", career.hasCurve ? ExperienceOf(first.level) : 0},
                                     {"Day", dayBefore + 1}}));
    Random::Shared() = Random(uint64_t(GTEST_FLAG_GET(random_seed)) + 30);
    Dealer dealer(play);
    for (int day = 1; day <= Stretch; ++day) {
        ASSERT_TRUE(dealer.LiveDay()) << dealer.diary;
        EXPECT_NE(dealer.errand, "") << dealer.diary;
        const Dealer::Day& today = dealer.today;
        ASSERT_GT(today.claimed + today.learnt + today.built + today.bought + today.sold, 0) << dealer.diary;
        const AuctionSpot& auction = *AuctionSpot::instance;
        EXPECT_EQ(auction.IsUnlocked(), Progress::Level() >= auction.UnlockLevel) << Progress::Level();
    }
    const int64_t worth = dealer.Worth() + first.builtFor;
    EXPECT_GT(worth, promised.worth * 2 / 3) << dealer.diary;
    EXPECT_LT(worth, promised.worth * 3) << dealer.diary; // with luck at four or five sales in a row
    EXPECT_GE(Progress::Level(), promised.level / 2) << dealer.diary;
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, DealersJourney,
                         testing::Values(Part{careers[0], 0}, Part{careers[0], 1}, Part{careers[0], 2},
                                         Part{careers[1], 0}, Part{careers[1], 1}, Part{careers[1], 2}),
                         testing::PrintToStringParamName());
