// A car bought under the tent of a market, without a look at it.
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "economy/SealedCarV2.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/MarketNoticesV2.h"
#include "market/MarketServiceV2.h"
#include "market/SealedCarPopupV2.h"
#include "market/SealedTentV2.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "state/EconomyService.h"
#include "state/cars/OwnedCars.h"
#include "town/TriggerCarSpawn.h"
#include "trading/SellerCarSpawn.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;
using Economy::MarketLocation;

static int32_t FirstTentDay()
{
    const Economy::EconomyProfileV2 profile;
    int32_t day = profile.market.sealedCar.fromDay;
    while (!Economy::SealedCarV2::TentDay(profile, MarketLocation::Town, day) ||
           !Economy::MarketV2::IsOpen(profile, MarketLocation::Town, day, 12))
        ++day;
    return day;
}

TEST(SealedCar, IsBoughtOnceAndUncovered)
{
    Play play("Gameplay", {{"EconomyVariant", "v2"},
                           {"v2_tut_step", 16},
                           {"AuctionUnlocked", 1},
                           {"GarageTuningUnlocked", 1},
                           {"CarsSold", 1},
                           {"Money", 5000},
                           {"Gems", 5000},
                           {"PlayerLevel", 12},
                           {"Experience", 100000},
                           {"LastLevelPopupShown", 200},
                           {"Day", FirstTentDay()},
                           {"DayTime", 6 * 3600 - 90.0f}});
    play.RunFor(1);
    constexpr Vec3 Middle(61.5f, 10.3f, -88.5f), Before(61.5f, 10.3f, -81);
    HeroPlayerScript::Instance->StandAt(Middle, 0);
    ASSERT_TRUE(play.WaitUntil([] { return MarketServiceV2::IsOpenNow(MarketLocation::Town); }, 10));
    play.RunFor(1);
    EXPECT_FALSE(Find::Object("SealedTentV2")) << "he would be shut in";
    HeroPlayerScript::Instance->StandAt(Before, 180);
    const SealedTentV2* tent = nullptr;
    ASSERT_TRUE(play.WaitUntil(
        [&] {
            for (const SealedTentV2* each : Find::All<SealedTentV2>())
                if (each->Loc == MarketLocation::Town && Find::Object("SealedTentV2"))
                    tent = each;
            return tent != nullptr;
        },
        10));
    play.LookAt(Middle + Vec3(0, 1.5f, 0));
    play.HoldStick({0, 1});
    play.RunFor(4);
    play.HoldStick({0, 0});
    EXPECT_GT(glm::distance(HeroPlayerScript::Instance->Object().Position(), Middle), 2.5f)
        << "it is empty, and shut";
    SealedCarPopupV2& popup = *SealedCarPopupV2::Find();
    play.PressUse();
    play.RunFor(1);
    ASSERT_TRUE(popup.Object().IsActive());
    ASSERT_TRUE(play.Press("ToggleOdds"));
    EXPECT_EQ(std::ranges::count(popup.oddsText->Text(), '%'), 5);
    popup.ToggleOdds();

    const size_t cars = OwnedCars::Ids().size();
    const int32_t price = popup.PriceNow();
    popup.Buy();
    popup.Buy(); // before it has gone
    EXPECT_EQ(Prefs::GetInt("Gems"), 5000 - price);
    EXPECT_EQ(OwnedCars::Ids().size(), cars + 1);
    EXPECT_FALSE(popup.Object().IsActive());
    EXPECT_TRUE(MarketServiceV2::IsBought(MarketLocation::Town, tent->spot));
    play.RunFor(2);
    EXPECT_FALSE(Find::Object("SealedTentV2")) << "it is sold for today";
    EXPECT_FALSE(tent->seller->Get<ItemScript>()->IsEnabled()) << "he has nothing to talk about";
    HeroPlayerScript::Instance->StandAt(tent->seller->Object().Position() + Vec3(3, 0.3f, 0), 90);
    play.RunFor(1);
    EXPECT_FALSE(tent->seller->Object().IsActive()) << "he goes once nobody looks";
}

TEST(MarketNotices, NameDaysAndHours)
{
    struct Case {
        int32_t day;
        const char* name;
    };
    for (const Case& each : {Case{1, "MON"}, Case{0, "SUN"}, Case{7, "SUN"}, Case{-1, "SAT"}, Case{5, "FRI"}})
        EXPECT_EQ(MarketNoticesV2::WeekdayName(each.day), each.name) << each.day;
    EXPECT_EQ(MarketNoticesV2::Clock(0), "12:00 AM");
    EXPECT_EQ(MarketNoticesV2::Clock(12), "12:00 PM");
    EXPECT_EQ(MarketNoticesV2::Clock(20), "08:00 PM");
}
