#include "base/Rounding.h"

#include <gtest/gtest.h>

#include <cfenv>
#include <cmath>
#include <limits>

TEST(Rounding, SendsHalvesWhereEachRuleSays)
{
    struct Case {
        double value, toEven, awayFromZero;
    };
    const Case cases[] = {
        {0.5, 0, 1},
        {1.5, 2, 2},
        {2.5, 2, 3},
        {-0.5, 0, -1},
        {-2.5, -2, -3},
        {2.4999999, 2, 2},
        {2.5000001, 3, 3},
        {0.49999999999999994, 0, 0},
        {4503599627370497.5, 4503599627370498, 4503599627370498},
        {1e300, 1e300, 1e300},
    };
    const int modes[] = {FE_TONEAREST, FE_UPWARD, FE_DOWNWARD};
    for (const int mode : modes) {
        std::fesetround(mode);
        for (const Case& c : cases) {
            EXPECT_EQ(RoundHalfToEven(c.value), c.toEven) << c.value;
            EXPECT_EQ(RoundHalfAwayFromZero(c.value), c.awayFromZero) << c.value;
        }
    }
    std::fesetround(FE_TONEAREST);
}

TEST(Rounding, SinglePrecisionNarrowsFirst)
{
    const double hairAboveHalf = 2.5 + 1e-9;
    EXPECT_EQ(RoundHalfToEven(hairAboveHalf), 3);
    EXPECT_EQ(RoundHalfToEvenSingle(hairAboveHalf), 2);
}

TEST(Rounding, HoldsWholeNumbersAtTheirEnds)
{
    constexpr double infinity = std::numeric_limits<double>::infinity();
    EXPECT_EQ(SaturateToInt32(2.9), 2);
    EXPECT_EQ(SaturateToInt32(-2.9), -2);
    EXPECT_EQ(SaturateToInt32(2147483646.5), 2147483646);
    EXPECT_EQ(SaturateToInt32(2147483648.0), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(SaturateToInt32(-infinity), std::numeric_limits<int32_t>::min());
    EXPECT_EQ(SaturateToInt32(std::nan("")), 0);
    EXPECT_EQ(SaturateToInt64(9223372036854775808.0), std::numeric_limits<int64_t>::max());
    EXPECT_EQ(SaturateToInt64(-9223372036854775808.0), std::numeric_limits<int64_t>::min());
}
