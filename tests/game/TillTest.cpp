// Whatever one pays with: it goes once for each press, and only together with what it is for.
#include "state/Till.h"
#include "engine/prefs/Prefs.h"
#include "packages/services/Service.h"
#include "packages/store/StoreService.h"
#include "play/Play.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Analytics/Telemetry.h"
#include "state/VouchersV2.h"
#include "store/FreeRewards.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Hearthforge;

namespace {

struct WayToPay {
    const char* name;
    const char* key; // of what it costs
    bool (*Pay)(const Till::Give& give);
};

const WayToPay ways[] = {
    {"Coins", "Money", [](const Till::Give& give) { return Till::Sell(Coins(1), {"test"}, give); }},
    {"Gems", "Gems", [](const Till::Give& give) { return Till::Sell(Gems(1), {"test"}, give); }},
    {"Pass", "FreeRepair",
     [](const Till::Give& give) {
         return Till::Redeem([] { return FreeRewards::TryUse(FreeKind::Repair); }, give);
     }},
    {"Voucher", "v2_vouchers_wash",
     [](const Till::Give& give) {
         return Till::Redeem([] { return VouchersV2::TryUse(VouchersV2::Kind::Wash, 1, {"test"}); }, give);
     }},
};

void PrintTo(const WayToPay& way, std::ostream* out)
{
    *out << way.name;
}

void GiveChair()
{
    Prefs::SetInt("Chair", Prefs::GetInt("Chair") + 1);
}

class Payment : public testing::TestWithParam<WayToPay> {
protected:
    Play play{"TestGround", {{GetParam().key, 2}, {"CarsSold", 1}}};
    int32_t Left() const { return Prefs::GetInt(GetParam().key); }
};

}

TEST_P(Payment, BuysOnceForEachPressWhileThereIsEnough)
{
    const WayToPay& way = GetParam();
    EXPECT_TRUE(way.Pay(GiveChair));
    EXPECT_FALSE(way.Pay(GiveChair)) << "in the same frame";
    EXPECT_EQ(Left(), 1);
    play.RunFor(0.1f);
    EXPECT_TRUE(way.Pay(GiveChair));
    play.RunFor(0.1f);
    StoreService::UseTestStore(false);
    EXPECT_FALSE(way.Pay(GiveChair)) << "with nothing left";
    EXPECT_EQ(Telemetry::NextStoreSource, "") << "no store opens for it";
    EXPECT_EQ(Left(), 0);
    EXPECT_EQ(Prefs::GetInt("Chair"), 2);
}

TEST_P(Payment, IsTakenBackWhenTheLastStepFails)
{
    const WayToPay& way = GetParam();
    const auto fail = [] {
        GiveChair();
        throw std::runtime_error("it broke");
    };
    EXPECT_THROW(way.Pay(fail), std::runtime_error);
    EXPECT_EQ(Left(), 2);
    EXPECT_EQ(Prefs::GetInt("Chair"), 0);
    EXPECT_TRUE(way.Pay(GiveChair)) << "he may try again";
    EXPECT_EQ(Left(), 1);
}

INSTANTIATE_TEST_SUITE_P(With, Payment, testing::ValuesIn(ways),
                         [](const auto& tested) { return std::string(tested.param.name); });

TEST(FirstMoney, BuysACarBeforeAllElse)
{
    Play play("TestGround", {{"Money", 36000}});
    const auto pays = [&play](int32_t price, const char* category) {
        play.RunFor(0.1f);
        return Till::Sell(Coins(price), {category}, [] {});
    };
    EXPECT_TRUE(pays(21000, "upgrade"));
    EXPECT_FALSE(pays(1, "upgrade")) << "he could never earn a car again";
    EXPECT_TRUE(pays(50, "teleport")) << "to whoever sells one";
    EXPECT_FALSE(pays(6000, "upgrade")) << "the ride opened the till";
    EXPECT_TRUE(pays(14950, "car_purchase"));
}

TEST(PaymentWithAnAdvert, KeepsTheTillClosedOnlyUntilItEnds)
{
    Play play("TestGround", {{"Money", 9}, {"CarsSold", 1}});
    const auto pay = [&play] {
        play.RunFor(0.1f);
        return Till::Sell(Coins(1), {"test"}, GiveChair);
    };
    const auto watch = [&play](const Service::Answer& answer, float seconds,
                               const Till::Give& give = GiveChair) {
        Service::SetAnswer("adverts.show", answer);
        play.RunFor(0.1f);
        Till::SellForAdvert("test", give);
        play.RunFor(seconds);
    };
    const auto close = [&play] {
        const bool isClosed = play.Press("Close");
        play.RunFor(2);
        return isClosed;
    };
    AdsManager::Instance().InitAds();
    play.RunFor(2);

    watch({.delay = 2}, 1);
    EXPECT_FALSE(pay()) << "it is on its way";
    watch({}, 8);
    EXPECT_EQ(Prefs::GetInt("Chair"), 1);
    EXPECT_TRUE(close());
    EXPECT_TRUE(pay());

    watch({}, 2);
    EXPECT_TRUE(close());
    EXPECT_TRUE(pay()) << "he didn't watch to the end";

    watch({}, 8, [] { Till::Sell(Coins(1), {"test"}, GiveChair); }); // as after an advert for a lower price
    EXPECT_EQ(Prefs::GetInt("Chair"), 4);
    EXPECT_TRUE(close());

    watch({.outcome = Service::Outcome::Silence}, 1);
    EXPECT_TRUE(pay());
    EXPECT_EQ(Prefs::GetInt("Chair"), 5);
    EXPECT_EQ(Prefs::GetInt("Money"), 5);
}
