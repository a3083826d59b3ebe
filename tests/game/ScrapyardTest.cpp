// The scrapyard is shut for newcomers: its level, gems or adverts open it.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "hud/ScrapOffer.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "startup/Ads/AdsManager.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/JunkyardSpot.h"
#include "town/UnlockSpots.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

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
    const std::string name = isFirst ? "Junkyard" : "Scrapyard"; // as on the map
    EXPECT_EQ(popup.GetComponent<UnlockSpots>()->title->Text(), name);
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
    if (!isFirst) {
        const PanelHandle news = PanelId::Panel_JunkyardUnlocked;
        popup.SetActive(false);
        ASSERT_TRUE(play.WaitUntil([&] { return news.activeSelf(); }, 5));
        EXPECT_EQ(news.Load()->FindPath("Plate/Title")->Get<Label>()->Text(), name + " unlocked!");
    }
}

TEST(Wreck, IsScrappedByWhoeverKnowsWhatItCouldBring)
{
    const CarState state{.damage = 0.9, .paint = 0.9, .dirt = 0.8, .isWreck = true};
    Play play("Gameplay", Experienced("v2", {{"MyGarageCars", "car20_1,"}, {"v2_state_car20_1", state}}));
    const ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return !yard.GetOwnedCars().empty(); }, 10));
    CarInfoRandomizer& car = *yard.GetOwnedCars().front()->Get<CarInfoRandomizer>();
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentSelectedCar = &car.Object();
    hud.Show_Panel_CarOptions();
    SceneObject& question = *hud.Panel_CarOptions->FindChild("Scrap");
    question.SetActive(true);
    play.RunFor(0.5f);
    const std::string promised = question.Get<ScrapOffer>()->mended->Text();
    car.SaveRepair();
    car.SaveRepaint();
    EXPECT_EQ(promised, Utils::FormatPrice(car.carRealPriceGold, false));
}

TEST(Wreck, CanStillBeTowedWhereItWasBoughtAfterARestart)
{
    const CarState state{.damage = 0.9, .paint = 0.9, .dirt = 0.8, .isWreck = true};
    Play play("Gameplay", Experienced("v2", {{"MyGarageCars", "car20_1,"},
                                             {"v2_state_car20_1", state},
                                             {"v2m_scrapyard", "2|5:b"}})); // today
    const ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return !yard.GetOwnedCars().empty(); }, 10));
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentSelectedCar = yard.GetOwnedCars().front();
    hud.CurrentSelectedCar->SetPositionAndRotation({-266, 10.8f, 222}, Space::Yaw(180));
    HeroPlayerScript::Instance->StandAt({-272, 11, 205}, 0);
    play.RunFor(3);
    hud.Show_Panel_CarOptions();
    EXPECT_TRUE(hud.TowCarJunkyardBtn->IsActive());
}
