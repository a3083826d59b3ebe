/*
 * Pins the random generator and the seeds of the market to exact values, so that a given seed
 * keeps giving the same results. Comparing two generators compares their states, which shows how
 * many outputs a call has taken.
 */
#include "economy/SeededRandom.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

using namespace Economy;

TEST(SeededRandom, GivesThePublishedSequence)
{
    SeededRandom rng(0);
    // These are the first outputs of SplitMix64 for seed 0.
    EXPECT_EQ(rng.NextULong(), 0xE220A8397B1DCDAF);
    EXPECT_EQ(rng.NextULong(), 0x6E789E6AA1B965F4);
    EXPECT_EQ(rng.NextULong(), 0x06C45D188009454F);
}

TEST(SeededRandom, SeedsHashCodeUnits)
{
    EXPECT_EQ(MarketV2::Seed("abc", 3, "town"), 0x7A481E79007EA6B2);
    // Letters outside ASCII show how the text is cut into units before hashing.
    EXPECT_EQ(MarketV2::Seed("été", 3, "town"), 0x0195DF93EA267A22);
    EXPECT_EQ(MarketV2::Seed("🚗", 3, "town"), 0x4C8E4B32B7A127C0);

    SeededRandom rng(MarketV2::Seed("abc", 3, "town"));
    EXPECT_EQ(rng.NextDouble(), 0.3596583770384315);
    EXPECT_EQ(rng.NextDouble(), 0.788327141516592);
    EXPECT_EQ(rng.NextDouble(), 0.4446866408079392);
}

TEST(SeededRandom, WeighsOnlyPositiveWeights)
{
    const std::vector<std::vector<double>> without = {{}, {0, 0, 0}, {-1, -2}};
    for (const std::vector<double>& weights : without) {
        SeededRandom rng(7);
        EXPECT_EQ(rng.Weighted(weights), -1);
        EXPECT_EQ(rng, SeededRandom(7)) << "no output may be taken";
    }
    SeededRandom rng(7);
    for (int i = 0; i < 1000; i++) {
        // A negative weight counts as zero: added to the sum, -5 would outweigh 2.
        EXPECT_EQ(rng.Weighted(std::vector<double>{-5, 2}), 1);
        EXPECT_NE(rng.Weighted(std::vector<double>{1, 0, 3}), 1);
    }
}

TEST(SeededRandom, RangesTakeOneOutputWhateverTheirWidth)
{
    constexpr int32_t lowest = std::numeric_limits<int32_t>::min();
    constexpr int32_t highest = std::numeric_limits<int32_t>::max();
    SeededRandom rng(1);
    SeededRandom other(1);
    EXPECT_EQ(rng.Range(3, 3), 3);
    // The width of this range does not fit int32_t.
    EXPECT_NE(rng.Range(lowest, highest), 0);
    // Two outputs for two ranges, though the first had just one possible result.
    other.NextULong();
    other.NextULong();
    EXPECT_EQ(rng, other);
}
