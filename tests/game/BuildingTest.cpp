// Better buildings for the player's money.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "meta/BuildingUpgradePanel.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "state/cars/CarLoader.h"
#include "town/HouseLayout.h"
#include "town/HouseUpgrade.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationPill.h"
#include "ui/panels/PanelHandle.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

TEST(Buildings, AreBoughtLevelByLevel)
{
    for (const auto& [economy, prices] : {std::pair("v1", "10.000 $"), std::pair("v2", "160.000 $")})
        EXPECT_TRUE(Play::InOwnProcess([&] {
            const bool isV2 = economy == std::string_view("v2");
            const int32_t price = isV2 ? 160'000 : 10'000;
            Play play("Gameplay", {{"EconomyVariant", economy},
                                   {"v2_tut_step", 16},
                                   {"CarsSold", 1},
                                   {"Money", price + 10},
                                   {"MyGarageCars", "car3_1,"},
                                   {"GarageCarIdCounter", 1}});
            play.RunFor(2);
            const PanelHandle menu = PanelId::UpgradeMenu;
            menu.SetActive(true);
            play.RunFor(1);
            play.Click(*menu.Load()->FindPath("Plate/Tabs/Buildings"));
            play.RunFor(1);
            const auto& office =
                *menu.Load()->FindPath("Plate/Pages/Buildings/Office")->Get<BuildingUpgradePanel>();
            EXPECT_EQ(office.UpgradePriceText->Text(), prices);
            ShowroomParkingSpots::instance->DealershipOpen = true;
            const SceneObject* hut = GameCanvas::Instance->DealershipInstance.Get();
            ASSERT_TRUE(play.Press("Upgrade"));
            play.RunFor(1);
            EXPECT_LT(glm::distance(Camera::Main()->Object().Position(),
                                    GameCanvas::Instance->DealershipInstance->Position()),
                      40)
                << "he sees what he has bought";
            EXPECT_FALSE(play.Press("Upgrade"));
            play.Click(*PanelHandle(PanelId::Panel_BuildingUpgraded).Load()->FindPath("SafeArea/Plate/Go"));
            play.RunFor(1);
            play.Press("Upgrade"); // he can't pay for the next one
            play.RunFor(1);
            EXPECT_EQ(Prefs::GetInt("DealershipUpgradeLevel"), 1);
            EXPECT_EQ(Prefs::GetInt("Money"), 10);
            EXPECT_NE(GameCanvas::Instance->DealershipInstance.Get(), hut);
            EXPECT_FALSE(ShowroomParkingSpots::instance->DealershipOpen);
            const auto isTold = [] {
                return Find::First<NotificationPill>()->title->Text().starts_with("Open the door");
            };
            for (int press = 0; press < 4 && !isTold(); ++press) {
                play.PressKey(Key::Escape); // the store first
                play.RunFor(2);
            }
            EXPECT_TRUE(isTold());
        })) << economy;
}

TEST(Buildings, LeaveNobodyInsideTheWallsOfANewHouse)
{
    Play play("Gameplay", {{"CarsSold", 1},
                           {"HouseUpgradeLevel", 2},
                           {"MyGarageCars", "car3_1,car5_2,"},
                           {"GarageCarIdCounter", 2}});
    CarLoader::LoadSync("car3_1");
    CarLoader::LoadSync("car5_2");
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&] { return showroom.GetOwnedCars().size() == 2; }, 10));
    play.RunFor(1);
    GameCanvas& hud = *GameCanvas::Instance;
    const HouseLayout* layout = hud.HouseInstance->GetBelow<HouseLayout>(true);
    const Vec3 inside = layout->houseArea->WorldBounds().Center();
    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    hero.StandAt(Vec3(inside.x, layout->Object().Position().y + 0.3f, inside.z), 0);
    for (SceneObject* car : showroom.GetOwnedCars())
        car->SetPosition(Vec3(inside.x, car->Position().y, inside.z));

    Prefs::SetInt("HouseUpgradeLevel", 3);
    hud.LoadHouse(true);
    layout = hud.HouseInstance->GetBelow<HouseLayout>(true);
    EXPECT_FALSE(layout->houseArea->Contains(hero.Object().Position()));
    const std::vector<SceneObject*> cars = showroom.GetOwnedCars();
    for (const SceneObject* car : cars)
        EXPECT_FALSE(layout->houseArea->Contains(car->Position()));
    EXPECT_GT(glm::distance(cars[0]->Position(), cars[1]->Position()), 2);
}

TEST(Buildings, AreSoldOnlyWhenThereIsOne)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"HouseUpgradeLevel", 3}, {"Money", 900'000}});
    HouseUpgrade* card = PanelHandle(PanelId::UpgradeMenu).Load()->GetBelow<HouseUpgrade>(true);
    card->upgradeLevel = 4;
    EXPECT_FALSE(card->Upgrade());
    EXPECT_EQ(Prefs::GetInt("Money"), 900'000);
    EXPECT_EQ(Prefs::GetInt("HouseUpgradeLevel"), 3);
}

TEST(Buildings, StandWhateverLevelADamagedSaveHolds)
{
    Play play("Gameplay", Experienced("v1", {{"HouseUpgradeLevel", 99}, {"DealershipUpgradeLevel", -3}}));
    play.RunFor(1);
    EXPECT_TRUE(GameCanvas::Instance->HouseInstance) << "or he can't sleep";
    EXPECT_EQ(Prefs::GetInt("HouseUpgradeLevel"), 3);
    EXPECT_EQ(Prefs::GetInt("DealershipUpgradeLevel"), 0) << "or he can't buy the next one";
}
