// The scrapyard is shut for newcomers: its level, gems or adverts open it.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "startup/Ads/AdsManager.h"
#include "state/AdvancedGameManager.h"
#include "town/JunkyardSpot.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

class Scrapyard : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(InBothEconomies, Scrapyard, testing::Values("v1", "v2"),
                         [](const auto& economy) { return std::string(economy.param); });

TEST_P(Scrapyard, OpensForItsLevelOrEarlier)
{
    Play play("Gameplay", Experienced(GetParam(), {{"JunkyardUnlocked", {}}}));
    play.RunFor(2);
    const JunkyardSpot& yard = *JunkyardSpot::instance;
    const PanelHandle& popup = GameCanvas::Instance->UnlockSpotPopup;
    EXPECT_TRUE(yard.EntryObject->IsActive());
    EXPECT_FALSE(yard.Sellers->IsActive());
    EXPECT_FALSE(yard.TowingTruck->IsActive());
    HeroPlayerScript::Instance->StandAt(yard.Object().Position() + Vec3(8, 0.3f, 0), 0);
    play.RunFor(0.5f);
    HeroPlayerScript::Instance->StandAt(yard.Object().Position() + Vec3(2.5f, 0.3f, 0), 0);
    ASSERT_TRUE(play.WaitUntil([&] { return popup.activeSelf(); }, 2));
    play.RunFor(1);

    const bool isFirst = std::string_view(GetParam()) == "v1";
    EXPECT_EQ(play.Press("BuyAndClosePopup"), isFirst);
    if (!isFirst) {
        Prefs::SetInt("PlayerLevel", yard.UnlockLevel);
        JunkyardSpot::instance->CheckStatus();
    }
    EXPECT_EQ(Prefs::GetInt("Gems"), isFirst ? 0 : 200);
    EXPECT_EQ(Prefs::GetInt("JunkyardUnlocked"), 1);
    EXPECT_FALSE(yard.EntryObject->IsActive());
    EXPECT_TRUE(yard.Sellers->IsActive());
    EXPECT_TRUE(yard.TowingTruck->IsActive());
}
