#include "engine/core/Random.h"

#include <gtest/gtest.h>
#include <limits>
#include <vector>

TEST(Random, TheSameSeedGivesTheseValuesEverywhere)
{
    Random random(42);
    EXPECT_EQ(random.Value(), 0.741564870f);
    EXPECT_EQ(random.Between(-1.0f, 3), -0.360358417f);
    EXPECT_EQ(random.Below(1000), 278);
}

TEST(Random, ValuesStayWithinTheirBoundsAndFillThem)
{
    Random random(1);
    std::vector<int> counts(6);
    for (int i = 0; i < 60000; ++i) {
        const float price = random.Between(1, 1.2f);
        EXPECT_TRUE(price >= 1 && price <= 1.2f);
        ++counts.at(size_t(i % 2 ? random.Below(6) : random.WholeBetween(-2, 3) + 2));
    }
    for (int count : counts)
        EXPECT_NEAR(count, 10000, 400);
    EXPECT_EQ(random.Below(0), 0);
    EXPECT_EQ(random.Below(-3), 0);
}

TEST(Random, AScriptDecidesTheNextCalls)
{
    constexpr double AlmostOne = 1 - 0x1p-32;
    Random random(1);
    random.Script({0.25, AlmostOne, AlmostOne, AlmostOne, 0.5});
    EXPECT_EQ(random.Value(), 0.25f);
    EXPECT_LT(random.Value(), 1);
    EXPECT_EQ(random.Between(0.1f, 0.7f), 0.7f);
    EXPECT_EQ(random.Below(std::numeric_limits<int32_t>::max()), std::numeric_limits<int32_t>::max() - 1);
    EXPECT_EQ(random.Below(10), 5);
    EXPECT_EQ(random.Value(), Random(1).Value());
}
