/*
 * Pins the arithmetic of haggling to exact numbers: chance and gem cost when the player buys,
 * first offer and chance when the player sells, the wait for buyers and the hired seller's margin.
 * The functions get the fixture's profile, so the expected values hold for the settings that it
 * starts with. A test that needs another setting changes the profile before it calls them.
 */
#include "Fixture.h"
#include "economy/BuyNegotiationV2.h"
#include "economy/SellNegotiationV2.h"
#include "economy/SellerWorkerV2.h"

#include <limits>

using namespace Economy;

using Negotiation = EconomyTest;

TEST_F(Negotiation, BuyingCostsGemsForWhatIsMissing)
{
    using namespace BuyNegotiationV2;
    struct Case {
        int32_t offer, chance, offerGems, certainGems;
    };
    const Case cases[] = {{10880, 0, 62, 94},
                          {11560, 25, 46, 72},
                          {12240, 50, 32, 48},
                          {12920, 75, 16, 24},
                          {13060, 80, 0, 20}};
    // The slider starts at 80% of the price, and the chance grows in a straight line from there:
    // 11560 is 680 of the 2720 between 10880 and 13600, hence 25%.
    EXPECT_EQ(SliderMin(profile, 13600, 0), 10880);
    for (const Case& c : cases) {
        EXPECT_EQ(ChancePercent(profile, 13600, c.offer, 0), c.chance) << c.offer;
        EXPECT_EQ(MakeOfferGems(profile, c.chance), c.offerGems) << c.offer;
        EXPECT_EQ(GuaranteedGems(profile, c.chance), c.certainGems) << c.offer;
    }
}

TEST_F(Negotiation, ASellersFloorIsWhereChancesBegin)
{
    using namespace BuyNegotiationV2;
    EXPECT_EQ(SliderMin(profile, 13600, 12240), 12240);
    // The seller's floor replaces the 80% start, so 12920 lies halfway between 12240 and 13600. On
    // the next line floor and price are equal, which leaves no span to divide by: the chance is
    // 100.
    EXPECT_EQ(ChancePercent(profile, 13600, 12920, 12240), 50);
    EXPECT_EQ(ChancePercent(profile, 13600, 100, 13600), 100);
    EXPECT_EQ(ChancePercent(profile, 0, -1, 0), 0) << "no price, no division by it";
}

TEST_F(Negotiation, GemsGoToTheirStep)
{
    profile.price.gemRound = 1;
    // Rounding noise far below one step must not cost another gem, but a real excess of 0.01 does.
    EXPECT_EQ(BuyNegotiationV2::GemsUp(profile, 2.0000000001), 2);
    EXPECT_EQ(BuyNegotiationV2::GemsUp(profile, 2.01), 3);
    EXPECT_EQ(BuyNegotiationV2::GemsRounded(profile, 2.5), 3);
}

TEST_F(Negotiation, BuyersStartBelowTheListing)
{
    using namespace SellNegotiationV2;
    EXPECT_TRUE(PaysListingDirectly(13872, 13870));
    EXPECT_EQ(FirstOffer(profile, 16000, TierV2::A, 13872, 18000), 14960);

    struct Case {
        int32_t ask, fresh, afterRefusal;
    };
    const Case cases[] = {{15000, 99, 85}, {16000, 83, 71}, {17000, 66, 57}, {18000, 49, 43}};
    for (const Case& c : cases) {
        EXPECT_EQ(ChancePercent(profile, 14960, c.ask, 0, 0), c.fresh) << c.ask;
        EXPECT_EQ(ChancePercent(profile, 14960, c.ask, 1, 1), c.afterRefusal) << c.ask;
    }
    EXPECT_EQ(ChancePercent(profile, 0, 100, 0, 5), 5) << "no offer, no division by it";
    EXPECT_EQ(SliderMax(profile, 14960, 18000, std::numeric_limits<int32_t>::max()), 18000);
    EXPECT_EQ(SliderMax(profile, 14960, 18000, 17000), 17000);
}

TEST_F(Negotiation, ADamagedCarRecordGetsNoOffer)
{
    EXPECT_EQ(SellNegotiationV2::FirstOffer(profile, 0, TierV2::A, 0, 1000), 0);
    EXPECT_EQ(SellNegotiationV2::FirstOffer(profile, -5, TierV2::A, 100, 1000), 0);
}

TEST_F(Negotiation, TheFirstBuyerIsFriendly)
{
    using SellNegotiationV2::FriendlyFirstOffer;
    EXPECT_EQ(FriendlyFirstOffer(profile, 5000, 0, 5200, 9000), 5730);
    // The last argument caps the friendly offer: 5730 would exceed 5500.
    EXPECT_EQ(FriendlyFirstOffer(profile, 5000, 0, 5200, 5500), 5500);
    EXPECT_EQ(FriendlyFirstOffer(profile, 5000, 1, 5200, 9000), 5000);
}

TEST_F(Negotiation, GoodPricesBringBuyersSooner)
{
    using SellNegotiationV2::ClientWaitSec;
    EXPECT_EQ(ClientWaitSec(profile, 9, 0, 1000, 2000, 1, 0.5, true), 1);
    EXPECT_EQ(ClientWaitSec(profile, 3, 5, 1000, 2000, 1, 0.5, true), 30);
    EXPECT_EQ(ClientWaitSec(profile, 9, 5, 1000, 990, 1, 0, false), 30);
    EXPECT_EQ(ClientWaitSec(profile, 9, 5, 1000, 1200, 1, 0, false), 60);
    // 1200 is the last price of its band; one more lengthens the wait from 60 to 75 seconds.
    EXPECT_EQ(ClientWaitSec(profile, 9, 5, 1000, 1201, 1, 0, false), 75);
    EXPECT_NEAR(ClientWaitSec(profile, 9, 5, 1000, 1000, 0.5, 0.2, true), 0.8 * 90 * 0.9, 1e-12);
}

TEST_F(Negotiation, TheHiredSellerTriesOneMarginAfterTheOther)
{
    const auto margin = [&](std::vector<double> rolls) {
        size_t next = 0;
        // at() throws when Margin draws more rolls than a case supplies, which fails the test.
        return SellerWorkerV2::Margin(profile, false, [&] { return rolls.at(next++); });
    };
    EXPECT_EQ(margin({0.14}), 0.05);
    // 0.15 just misses the first margin, so a second roll decides.
    EXPECT_EQ(margin({0.15, 0.29}), 0.03);
    EXPECT_EQ(margin({0.9, 0.9, 0.7}), 0);
}
