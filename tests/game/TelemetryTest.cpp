// Reports of play: what goes out, when, and how often.
#include "startup/Analytics/Telemetry.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "game/EconomyTesting.h"
#include "packages/cloud/Cloud.h"
#include "packages/services/Service.h"
#include "packages/store/StoreService.h"
#include "startup/Analytics/AdRevenue.h"
#include "startup/Analytics/IapTelemetryRelay.h"
#include "startup/Analytics/Milestones.h"
#include "startup/Analytics/TelemetryCore.h"
#include "startup/Analytics/TelemetryState.h"

#include <algorithm>

namespace {

class Reports : public EconomyTesting {
protected:
    Reports()
    {
        Clock::DriveByHand(639'170'712'000'000'000); // 2026-06-15 22:00
        Cloud::CollectReports();
        StartAnew();
    }
    static void StartAnew()
    {
        Telemetry::StartAnew();
        Cloud::ForgetReports();
    }
    static int Count(std::string_view name)
    {
        return int(std::ranges::count(Cloud::Reports(), name, &Cloud::Report::name));
    }
    static const Cloud::Report& Latest() { return Cloud::Reports().back(); }
};

}

TEST_F(Reports, WaitForTheCloudAndObeyItsSwitch)
{
    RemoteConfig::Receive("telemetry_enabled", "off");
    Prefs::SetInt("PlayerLevel", 3);
    TelemetryCore::SetUserProperty("tier", "a");
    TelemetryCore::SetUserProperty("tier", "b");
    TelemetryCore::Event("essential").Send(true);
    for (int i = 0; i < 300; ++i)
        TelemetryCore::Event("usual").Send();
    Prefs::SetInt("PlayerLevel", 9);
    EXPECT_TRUE(Cloud::Reports().empty());

    TelemetryCore::FirebaseReady();
    ASSERT_EQ(Cloud::Reports().size(), 2u);
    EXPECT_EQ(Cloud::Reports()[0].TextOf("lvl"), "3") << "as it was when it happened";
    EXPECT_EQ(Latest().name, "telemetry_state");
    EXPECT_EQ(Latest().TextOf("queued"), "200");
    EXPECT_EQ(Latest().TextOf("from_console"), "1");
    EXPECT_EQ(Cloud::UserProperty("tier"), "b");

    RemoteConfig::ForgetAll();
    TelemetryCore::RefreshKillSwitch();
    TelemetryCore::Event("usual").Send();
    EXPECT_EQ(Count("usual"), 1);
}

TEST_F(Reports, CutTextsByWhatPeopleSee)
{
    std::string text;
    for (int i = 0; i < 99; ++i)
        text += "ä";
    EXPECT_EQ(TelemetryCore::CutText(text + "b"), text + "b");
    EXPECT_EQ(TelemetryCore::CutText(text + "bc"), text + "b");
    EXPECT_EQ(TelemetryCore::CutText(text + "🚗"), text) << "half a car";
}

TEST_F(Reports, TellOfEachMilestoneOnce)
{
    Telemetry::SessionStarted();
    Telemetry::CarsSoldMilestones(5);
    Telemetry::AdPaid({.value = 0.02, .currency = "USD"});
    EXPECT_EQ(TelemetryState::SendingMilestones().size(), 7u);

    // The launch ended before the cloud was ready: all go out with the next, with what was known then.
    for (int launch = 0; launch < 2; ++launch) {
        StartAnew();
        Telemetry::SessionStarted();
        TelemetryCore::FirebaseReady();
        Telemetry::CarsSoldMilestones(5);
        EXPECT_EQ(Count("milestone_sold_5"), launch == 0);
        EXPECT_EQ(Count("milestone_sold_5_24h"), launch == 0);
        EXPECT_EQ(Count("milestone_sold_1"), launch == 0);
        EXPECT_EQ(Count("ad_revenue_milestone"), launch == 0 ? 3 : 0);
        EXPECT_EQ(Count("0.005"), 0);
    }
    EXPECT_TRUE(TelemetryState::SendingMilestones().empty());
    EXPECT_EQ(Cloud::UserProperty("ad_rev_bucket"), "0.020+");
    EXPECT_EQ(Cloud::UserProperty("install_version"), "1.0");
}

TEST_F(Reports, LetWhoHasLongPlayedPassNoOldMilestones)
{
    Prefs::SetInt("PlayerLevel", 8);
    Telemetry::SessionStarted();
    TelemetryCore::FirebaseReady();
    Telemetry::LevelReached(8, 0, 0, 0);
    Telemetry::LevelReached(10, 0, 0, 0);
    EXPECT_EQ(Count("level_up"), 2);
    EXPECT_EQ(Count("milestone_level_8"), 0);
    EXPECT_EQ(Count("milestone_level_10"), 1);
    EXPECT_EQ(Cloud::UserProperty("install_version"), "legacy");
}

TEST_F(Reports, CountADaysReturnByTheCalendar)
{
    Telemetry::SessionStarted();
    TelemetryCore::FirebaseReady();
    Clock::MoveByHand(1.9 * 3600); // the same day
    Telemetry::CheckDayMilestones();
    EXPECT_EQ(Count("milestone_day_2"), 0);
    Clock::MoveByHand(0.2 * 3600);
    Telemetry::CheckDayMilestones();
    EXPECT_EQ(Count("milestone_day_2"), 1);
    Clock::MoveByHand(5 * 24 * 3600);
    Telemetry::CheckDayMilestones();
    EXPECT_EQ(Count("milestone_day_7"), 1);
    EXPECT_EQ(Latest().TextOf("days_since_install"), "6");
}

TEST_F(Reports, CountWhatAnAdvertPaysOnce)
{
    TelemetryCore::FirebaseReady();
    const Telemetry::AdPayment payment{
        .adFormat = "Rewarded Inter", .value = 0.004, .currency = "USD", .dedupeKey = "a"};
    Telemetry::AdImpression("AppLovin", payment);
    Clock::MoveByHand(9);
    Telemetry::AdImpression("AppLovin", payment);
    EXPECT_EQ(Count("ad_impression"), 1);
    EXPECT_EQ(Cloud::UserProperty("ad_rev_bucket"), "0");
    Clock::MoveByHand(1.1);
    Telemetry::AdImpression("AppLovin", payment);
    EXPECT_EQ(Count("ad_paid"), 2);
    EXPECT_EQ(Cloud::UserProperty("ad_rev_bucket"), "0.005+");
    const std::pair<const char*, const char*> formats[] = {{"REWARDED_INTERSTITIAL", "REWARDED"},
                                                           {"app open", "APP_OPEN"},
                                                           {"", "UNKNOWN"},
                                                           {"native", "NATIVE"}};
    for (const auto& [given, expected] : formats)
        EXPECT_EQ(AdRevenue::NormalizeAdFormat(given), expected);
}

TEST_F(Reports, PutAPurchaseDownToWhatWasSeenLast)
{
    TelemetryCore::FirebaseReady();
    Telemetry::NextStoreSource = "hud_button";
    Telemetry::StoreOpened("coins");
    Telemetry::OfferShown("propack", "menu");
    for (const char* id : {"A", "A", "B"})
        Telemetry::IapPurchase({.productId = "propack", .transactionId = id});
    EXPECT_EQ(Count("iap_purchase"), 2);
    EXPECT_EQ(Latest().TextOf("offer_id"), "propack");
    EXPECT_EQ(Latest().TextOf("store_source"), "");
    EXPECT_EQ(Latest().TextOf("first_purchase"), "0");
    EXPECT_EQ(Cloud::UserProperty("payer_tier"), "repeat");
    EXPECT_EQ(IapTelemetryRelay::BillingResponseCode("Error, BillingResponseCode = -2 again"), "-2");
    EXPECT_EQ(IapTelemetryRelay::BillingResponseCode("Error"), "");
}

TEST_F(Reports, KeepTheGamesOwnBooksThoughNobodyListens)
{
    Play("v2");
    RemoteConfig::Receive("telemetry_enabled", "false");
    StoreService::UseTestStore(true);
    Telemetry::ShortOf("gems", 30, 10, {.item = "worker"});
    EXPECT_EQ(Telemetry::NextStoreSource, "insufficient_gems");
    EXPECT_EQ(Telemetry::TakeShortfall("gems"), 20);
    EXPECT_EQ(Telemetry::TakeShortfall("gems"), std::nullopt);
    Telemetry::ServiceUsed("repair", "free_pass", 300, "coins", "car1_1", "F");
    EXPECT_EQ(Prefs::GetInt("tlm_car_spend_car1_1"), 300);
}
