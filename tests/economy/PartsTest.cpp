/*
 * Checks the wear of a car's eight parts and the letters that name tiers. Spread turns one dial
 * into wear on some parts, WithMean moves existing wear to a new mean, and the text form must give
 * back the same values. The random generator is part of the contract, as Spread must take a fixed
 * number of outputs from it.
 */
#include "economy/PartsV2.h"
#include "economy/SeededRandom.h"
#include "economy/TierV2.h"

#include <gtest/gtest.h>

using namespace Economy;

TEST(PartsV2, SpreadsWearInEqualShares)
{
    struct Case {
        double dial, allPartsAt;
        int32_t parts;
        double share;
    };
    // The total is dial times eight, shared by the worn parts: 0.2 gives 1.6, and 0.2 / 0.41 of
    // eight parts is about 4, hence 0.4 each. In the third case a part holds at most 1, so a total
    // of 2.4 needs 3 parts.
    const Case cases[] = {
        {0.2, 0.41, 4, 0.4}, {0.05, 0.41, 1, 0.4}, {0.3, 2, 3, 0.8}, {0.9, 0.41, 8, 0.9}, {0.1, 0, 8, 0.1}};
    for (const Case& c : cases) {
        SeededRandom rng(5);
        const PartsV2 parts = PartsV2::Spread(c.dial, c.allPartsAt, rng);
        EXPECT_EQ(parts.Worn(), c.parts) << c.dial;
        for (int32_t i = 0; i < PartsV2::Count; i++)
            EXPECT_TRUE(parts[i] == 0 || std::abs(parts[i] - c.share) < 1e-12) << c.dial;
        // Seven outputs go, however many parts are worn, so later draws do not shift with the
        // dial.
        SeededRandom sevenLater(5);
        for (int i = 0; i < 7; i++)
            sevenLater.NextULong();
        EXPECT_EQ(rng, sevenLater) << c.dial;
    }
    SeededRandom rng(5);
    EXPECT_EQ(PartsV2::Spread(0, 0.41, rng), PartsV2{});
    EXPECT_EQ(rng, SeededRandom(5));
}

TEST(PartsV2, MovesTheMeanAndKeepsTheWorstPartsAtOne)
{
    const PartsV2 hoodOnly{.hood = 1};
    const PartsV2 spilled = PartsV2::WithMean(hoodOnly, 0.25);
    EXPECT_EQ(spilled.hood, 1);
    // The total rises to 2. The hood is full at 1, so the other seven parts share the remaining 1.
    EXPECT_NEAR(spilled.trunk, 1.0 / 7, 1e-12);
    EXPECT_NEAR(spilled.Mean(), 0.25, 1e-12);
    EXPECT_EQ(PartsV2::WithMean({}, 0.4), PartsV2::All(0.4));
    EXPECT_EQ(PartsV2::WithMean(hoodOnly, -1), PartsV2{});
}

TEST(PartsV2, ReadsItsOwnText)
{
    const PartsV2 parts{0.1 + 0.2, 0, 1, 1e-7, 0.5, 0, 0, 0.25};
    PartsV2 read;
    EXPECT_TRUE(PartsV2::TryParse(parts.Serialize(), read));
    EXPECT_EQ(read, parts);
    EXPECT_EQ(PartsV2{}.Serialize(), "0,0,0,0,0,0,0,0");

    EXPECT_TRUE(PartsV2::TryParse("0.5,2,-1,0,0,0,0,0", read));
    EXPECT_EQ(read, (PartsV2{.hood = 0.5, .trunk = 1}));
    // A refused text leaves the target as it was, while out-of-range numbers are clamped to 0 and
    // 1.
    EXPECT_FALSE(PartsV2::TryParse("0.5,1,nan,1,1,1,1,1", read));
    EXPECT_EQ(read, (PartsV2{.hood = 0.5, .trunk = 1}));
    for (const char* text : {"", "1,1,1,1,1,1,1", "1,1,1,1,1,1,1,1,1", "1,1,1,1,1,1,1,"})
        EXPECT_FALSE(PartsV2::TryParse(text, read)) << text;
}

TEST(PartsV2, HasNoNinthPart)
{
    PartsV2 parts;
    EXPECT_THROW(parts[8] = 1, std::out_of_range);
    EXPECT_THROW(parts[-1] = 1, std::out_of_range);
}

TEST(TiersV2, ReadsOneLetter)
{
    TierV2 tier;
    EXPECT_TRUE(TiersV2::TryParse(" g ", tier));
    EXPECT_EQ(tier, TierV2::G);
    for (const char* text : {"AB", "H", "", "é"}) {
        EXPECT_FALSE(TiersV2::TryParse(text, tier)) << text;
        // Unlike the parts, a tier that cannot be read is set to A.
        EXPECT_EQ(tier, TierV2::A);
    }
    // A tier beyond a shorter table uses its last row.
    EXPECT_EQ(TiersV2::Row(TierV2::F, 5), 4u);
    EXPECT_EQ(TiersV2::Row(TierV2::G, 3), 2u);
}
