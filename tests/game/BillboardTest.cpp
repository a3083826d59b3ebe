// Billboards at the roadside: bought and improved in the first economy, free with the level in the second.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "meta/AdvertisingBannerParent.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "state/Progress.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

static AdvertisingBannerParent& Board()
{
    return *Find::Object("Advert0")->Get<AdvertisingBannerParent>();
}

static void Sleep(Play& play)
{
    DayNightManager::Instance->time = DayNightManager::Instance->sunSetHour * 3600 + 60;
    play.RunFor(1);
    DayNightManager::Instance->Sleep();
    play.RunFor(1);
}

TEST(Billboards, AreBoughtTwiceAndPayGemsInTheFirstEconomy)
{
    Play play("Gameplay", Experienced("v1", {{"PlayerLevel", 3}, {"LastLevelPopupShown", 3}}));
    play.RunFor(2);
    Texts::SetLanguage("German");
    EXPECT_EQ(Board().UnlockTxt->Text(), "Freischalten");
    EXPECT_EQ(Board().renter->Text(), "");
    const int32_t money = Prefs::GetInt("Money");
    for (const int32_t paid : {10000, 30000}) {
        Board().CheckIfCanUpgradeBanner();
        play.RunFor(0.5f);
        ASSERT_TRUE(play.Press("BuyBannerAdvert"));
        Board().UpgradeAdvertBanner(); // before the popup has gone
        play.RunFor(0.5f);
        EXPECT_EQ(Prefs::GetInt("Money"), money - paid);
    }
    Board().CheckIfCanUpgradeBanner();
    EXPECT_FALSE(GameCanvas::Instance->BannerAdsPopup.activeInHierarchy()) << "it is complete";
    EXPECT_EQ(Board().renter->Text(), Progress::DealershipName.Get());

    const int32_t gems = Prefs::GetInt("Gems");
    Sleep(play);
    EXPECT_EQ(Prefs::GetInt("Gems"), gems + 10);
}

TEST(Billboards, PayCoinsToWhoeverHasTheLevelInTheSecond)
{
    Play play("Gameplay", Experienced("v2", {{"Experience", 6000}, {"LastLevelPopupShown", 200}}));
    play.RunFor(2);
    const int32_t level = Prefs::GetInt("PlayerLevel");
    Prefs::SetInt("PlayerLevel", 1);
    Board().CheckIfCanUpgradeBanner();
    EXPECT_EQ(Board().Level(), 0);
    Prefs::SetInt("PlayerLevel", level);
    const int32_t money = Prefs::GetInt("Money");
    Board().CheckIfCanUpgradeBanner();
    Board().CheckIfCanUpgradeBanner();
    EXPECT_EQ(Board().Level(), 1);
    EXPECT_EQ(Prefs::GetInt("Money"), money);
    Sleep(play);
    EXPECT_TRUE(play.WaitUntil([] { return Prefs::GetInt("v2c_billboard_income") > 0; }, 10));
}

TEST(Billboards, CanBeUsedFromThePavementAndFromRightBeforeThem)
{
    Play play("Gameplay", Experienced("v2", {{"Experience", 6000}, {"LastLevelPopupShown", 200}}));
    play.RunFor(2);
    const SceneObject& board = Board().Object();
    for (const float distance : {0.6f, 1.5f, 2.4f, 3.2f, 4.0f}) {
        HeroPlayerScript::Instance->StandAt(board.PointToWorld({0, 0, distance}), 0);
        play.LookAt(board.PointToWorld({0, 2, 0}));
        const ItemScript* thing = HeroPlayerScript::Instance->InteractableObject.Get();
        EXPECT_TRUE(thing && thing->Object().IsBelow(board)) << distance << " m";
    }
}
