// A day at the dealership, as far as it can be lived: services are paid in every way, a level is gained,
// night falls, and the player sleeps.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarWashSpot.h"
#include "services/LiftStationSpot.h"
#include "services/MechanicController.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/ServicePrices.h"
#include "state/VouchersV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/OwnedCars.h"
#include "store/FreeRewards.h"
#include "town/InsidehomeCollider.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"
#include "ui/menus/PauseMenu.h"
#include "ui/panels/PopupQueue.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <string>

using namespace Hearthforge;

namespace {

const Play::Save FirstEconomy{{"CarsSold", 1},    {"Money", 36000},     {"Gems", 48},
                              {"FreeRepair", 1},  {"PlayerLevel", 0},   {"Experience", 90},
                              {"FreeCarWash", 1}, {"RepairUnlocked", 1}};
const Play::Save SecondEconomy{
    {"EconomyVariant", "v2"}, {"CarsSold", 1}, {"Money", 36000},    {"Gems", 48},
    {"PlayerLevel", 1},       {"Day", 2},      {"v2_tut_step", 16}, {"RepairUnlocked", 1}};

class Day : public testing::TestWithParam<const char*> {
protected:
    Play play{"Gameplay", std::string_view(GetParam()) == "First" ? FirstEconomy : SecondEconomy};
    GameCanvas& hud = *GameCanvas::Instance;

    void SetUp() override { play.RunFor(0.5f); }

    static int32_t Money() { return Prefs::GetInt("Money"); }
    static int32_t Gems() { return Prefs::GetInt("Gems"); }

    // The player's own, and in need of everything.
    SceneObject* NewCar()
    {
        const std::string id =
            OwnedCars::Add({.carId = 3, .buyPrice = 9000, .damage = 6, .dirt = 7, .fuel = 20});
        SceneObject* car = CarLoader::Instantiate(id, Vec3(0, 20, 0), Quat(1, 0, 0, 0));
        car->Get<CarCustomization>()->CarPrefId = id;
        car->Get<CarInfoRandomizer>()->isPurchased = true;
        play.RunFor(0.1f);
        return car;
    }
};

}

TEST_P(Day, PaysForServicesInEveryWay)
{
    SceneObject* car = NewCar();
    const CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    hud.showPanelCarRepair();
    EXPECT_FALSE(hud.CarRepairPopup->IsActive()) << "there is no car on the lift";

    // Coins
    LiftStationSpot::instance->currentCar = car;
    hud.showPanelCarRepair();
    const int32_t price = hud.repairCost, before = Money();
    EXPECT_GT(price, 0);
    EXPECT_EQ(hud.CarRepairTotalCostTxt->Text(), Utils::FormatPrice(price, false));
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("PayRepairCar"));
    EXPECT_EQ(Money(), before - price);
    EXPECT_TRUE(info.fullydamagerepair);
    EXPECT_EQ(Prefs::GetInt("TaskRepair"), 1);
    EXPECT_FALSE(hud.CarRepairPopup->IsActive());

    // Gems, while the mechanic works; afterwards there is nothing to pay for
    play.RunFor(0.5f);
    const int32_t gems = Gems();
    Input::SetCursor(CursorMode::Free); // as Escape does on foot
    ASSERT_TRUE(play.Press("BuyInstantRepair"));
    EXPECT_LT(Gems(), gems);
    EXPECT_FALSE(LiftStationSpot::instance->Mechanic()->IsUnderWay());
    const int32_t left = Gems();
    Play::Call(hud, "BuyInstantRepair");
    EXPECT_EQ(Gems(), left);

    // A pass, or vouchers
    CarWashSpot::instance->currentCar = car;
    if (EconomyService::IsV2())
        VouchersV2::Add(VouchersV2::Kind::Wash, 5, {"test", "test"});
    const int32_t coins = Money();
    play.RunFor(0.1f);
    Play::Call(hud, "UseFreeCarWashing");
    EXPECT_TRUE(info.hasPaidForCarCleaning);
    EXPECT_EQ(Money(), coins);
    EXPECT_EQ(Prefs::GetInt("TaskCarWash"), 1);

    // An advert that isn't there gives nothing, and neither does an empty purse.
    Play::Call(hud, "UnlockRepairRewarded");
    EXPECT_EQ(Prefs::GetInt("TaskRepair"), 1);
    Prefs::SetInt("Money", 0);
    hud.UpdateStatus();
    Play::Call(hud, "PayFuelCar");
    Play::Call(hud, "BuyCarWashing");
    EXPECT_EQ(Money(), 0);
    EXPECT_EQ(Prefs::GetInt("TaskCarWash"), 1);
}

TEST_P(Day, ChargesNothingForACarThatHasLeft)
{
    SceneObject* car = NewCar();
    LiftStationSpot::instance->currentCar = car;
    hud.showPanelCarRepair();
    const int32_t before = Money();
    car->Destroy();
    Play::Call(hud, "PayRepairCar");
    Play::Call(hud, "BuyRepairCar");
    Play::Call(hud, "userEarnedRewardCallbackRepair");
    EXPECT_EQ(Money(), before);
    EXPECT_EQ(Prefs::GetInt("TaskRepair"), 0);
}

TEST_P(Day, EndsWithABillAndASummary)
{
    DayNightManager& clock = *DayNightManager::Instance;
    const int32_t firstDay = clock.day;
    Prefs::SetInt("CarsSoldToday", 3);
    Prefs::SetInt("CarsTotalPriceToday", 38400);
    clock.time = clock.sunSetHour * 3600 - 60;
    EXPECT_TRUE(play.WaitUntil([&] { return clock.isDark; }, 10));
    play.RunFor(3);
    const int32_t bill = Prefs::GetInt("TotalTaxes");
    EXPECT_GT(bill, 0);
    EXPECT_GE(Prefs::GetFloat("DayTime"), clock.sunSetHour * 3600)
        << "who comes back now has paid for this night";
    play.RunFor(10);
    EXPECT_EQ(Prefs::GetInt("TotalTaxes"), bill);

    HeroPlayerScript& hero = *HeroPlayerScript::Instance;
    hero.Fullness = hero.Hydration = 10;
    clock.Sleep();
    EXPECT_TRUE(hero.Fullness > 30 && hero.Hydration > 30) << "he has had breakfast";
    EXPECT_EQ(clock.day, firstDay + 1);
    EXPECT_TRUE(play.WaitUntil([&] { return hud.SleepingPopup->IsActive(); }, 5));
    EXPECT_EQ(hud.SleepingTotalCarsSold->Text(), "3");
    EXPECT_EQ(hud.SleepingTotalPrice->Text(), "38.400");
    EXPECT_EQ(Prefs::GetInt("CarsSoldToday"), 0);
    play.RunFor(1);
    EXPECT_FALSE(clock.isDark);

    // Whoever reads it slowly has his whole day; whoever looks into the store lets it pass.
    play.RunFor(60);
    EXPECT_EQ(clock.time, clock.sunRiseHour * 3600);
    while (PopupQueue::AnyOpen() || !PopupQueue::IsIdle()) {
        play.RunFor(1);
        hud.SleepingPopup->SetActive(false);
        hud.UpgradeMenuObj.SetActive(false);
    }
    const float morning = clock.time;
    PopupQueue::ShowNow(hud.IapPopup);
    play.RunFor(10);
    EXPECT_GT(clock.time, morning + 100);
}

TEST_P(Day, IsntSleptThroughByWhoLiesDownJustBeforeIt)
{
    DayNightManager& clock = *DayNightManager::Instance;
    const int32_t today = clock.day;
    clock.time = clock.sunRiseHour * 3600 - 60;
    HeroPlayerScript::Instance->Sleep();
    EXPECT_TRUE(play.WaitUntil([] { return !HeroPlayerScript::Instance->IsAsleep(); }, 10));
    EXPECT_EQ(clock.day, today);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, Day, testing::Values("First", "Second"),
                         [](const auto& tested) { return std::string(tested.param); });

TEST(Office, KeepsItsDoorShutUntilItOpens)
{
    Play play("Gameplay", FirstEconomy);
    play.RunFor(0.5f);
    DealershipDoor& door = *DealershipDoor::Instance;
    const Quat shut = door.DoorMesh->LocalRotation();
    const auto isOpen = [&] { return std::abs(glm::dot(door.DoorMesh->LocalRotation(), shut)) < 0.77f; };
    EXPECT_TRUE(door.LinkedDoorBlockers.at(0)->IsEnabled());
    door.OpenDoors();
    play.RunFor(2);
    EXPECT_TRUE(isOpen());
    EXPECT_FALSE(door.LinkedDoorBlockers.at(0)->IsEnabled());
    door.CloseDoors();
    play.RunFor(2);
    EXPECT_FALSE(isOpen());
}

TEST(Levels, AreGainedOnceWithTheirPrizes)
{
    Play play("Gameplay", FirstEconomy);
    play.RunFor(0.5f);
    const GameCanvas& hud = *GameCanvas::Instance;
    EXPECT_EQ(hud.xpText->Text(), "90 / 100");
    AdvancedGameManager::Instance->Get(CollactableType::Experience, 10);
    EXPECT_EQ(Prefs::GetInt("PlayerLevel"), 1);
    EXPECT_EQ(Prefs::GetInt("Money"), 38000);
    EXPECT_EQ(Prefs::GetInt("Gems"), 58);
    EXPECT_EQ(FreeRewards::Count(FreeKind::Negotiation), 1);
    EXPECT_EQ(hud.xpText->Text(), "100 / 200");
    GameCanvas::Instance->UpdateStatus();
    EXPECT_EQ(Prefs::GetInt("TaskLevelUp"), 1);
    EXPECT_TRUE(play.WaitUntil([&] { return hud.LevelUpPopup->IsActive(); }, 5));
    EXPECT_EQ(hud.LevelUpText->Text(), "LEVEL 1");

    AdvancedGameManager::Instance->Get(CollactableType::Experience, 1500); // to level 5 at once
    EXPECT_EQ(Prefs::GetInt("PlayerLevel"), 5);
    EXPECT_EQ(Prefs::GetInt("TaskLevelUp"), 2);

    AdvancedGameManager::Instance->Get(CollactableType::Experience, INT32_MAX);
    EXPECT_EQ(hud.xpText->Text(), "MAX");
}

TEST(Night, LetsHalfOfWhatWasWonInRacesBeForgotten)
{
    Play::Save save = FirstEconomy;
    save.insert(save.end(), {{"DayTime", 60000.0f}, {"DragRaceCoinsWon", 9000}});
    Play play("Gameplay", save);
    play.RunFor(0.5f);
    DayNightManager::Instance->ForceNight10PM();
    EXPECT_TRUE(play.WaitUntil([] { return DayNightManager::Instance->isDark; }, 5));
    EXPECT_EQ(Prefs::GetInt("DragRaceCoinsWon"), 4500);
}

TEST(Night, ShowsADriverTheWayHome)
{
    Play play("Gameplay", {{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}, {"CarsSold", 5}});
    ASSERT_TRUE(play.WaitUntil([] { return !ShowroomParkingSpots::instance->GetOwnedCars().empty(); }, 10));
    Play::GetInto("car3_1");
    DayNightManager::Instance->ForceNight10PM();
    play.RunFor(1);
    const SceneObject& arrow = *GameCanvas::Instance->CurrentSelectedCar->Get<CarInfoRandomizer>()->PathArrow;
    EXPECT_TRUE(arrow.IsActive());
    const Vec3 tip = arrow.Rotation() * -Space::Up;
    const Vec3 way = InsidehomeCollider::instance->Object().Position() - arrow.Position();
    EXPECT_LT(std::abs(Space::DeltaAngle(Space::YawTowards(tip), Space::YawTowards(way))), 30);
}

TEST(Night, ThatWasPaidIsNotPaidAgain)
{
    Play::Save save = FirstEconomy;
    save.insert(save.end(), {{"DayTime", 76000.0f}, {"TotalTaxes", 1000}, {"TaxesDaysPassed", 1}});
    Play play("Gameplay", save);
    EXPECT_TRUE(play.WaitUntil([] { return DayNightManager::Instance->isDark; }, 5));
    play.RunFor(1);
    EXPECT_EQ(Prefs::GetInt("TotalTaxes"), 1000);
    EXPECT_EQ(GameCanvas::Instance->DealershipTxt->Text(), "Closed");
}

TEST(Morning, ShowsAllVouchersOfTheBuildings)
{
    Play play("Gameplay", Experienced("v2", {{"DealershipUpgradeLevel", 3}, {"HouseUpgradeLevel", 3}}));
    play.RunFor(0.5f);
    GameCanvas::Instance->Show_Panel_Sleeping(0, 0);
    std::map<std::string, std::string> shown;
    GameCanvas::Instance->SleepingPopup->FindPath("SafeArea/BGPopup/Bonuses")
        ->ForEachChild([&](SceneObject& row) {
            if (row.IsActiveItself())
                shown[row.FindPath("Name")->Get<Label>()->Text()] =
                    row.FindPath("Amount")->Get<Label>()->Text();
        });
    EXPECT_EQ(shown, (std::map<std::string, std::string>{
                         {"Repairs", "+2"}, {"Washes", "+3"}, {"Paint jobs", "+2"}}));
}

TEST(Morning, IsWhereTheStoredHourIsNone)
{
    Play::Save save = FirstEconomy;
    save.emplace_back("DayTime", NAN);
    Play play("Gameplay", save);
    play.RunFor(1);
    EXPECT_EQ(int(DayNightManager::Instance->time / 3600), 8);
}

namespace {

bool IsPlayerFree()
{
    const GameCanvas& hud = *GameCanvas::Instance;
    return AdvancedGameManager::Instance->CurrentMode == AdvancedGameManager::Mode::Free && !hud.isPaused &&
           hud.Panel_GameUI->IsActive() && FirstPersonController::Instance->IsEnabled() &&
           CameraScript::Instance->IsEnabled() && Clock::Scale() == 1;
}

// The ways out of what is open, as a player looks for them.
std::vector<Ref<Button>> WaysOut()
{
    std::vector<Ref<Button>> ways;
    for (Button* button : Find::All<Button>())
        for (const char* name : {"Close", "Leave", "Go", "Collect", "Resume", "Leave it"})
            if (button->Object().Name() == name && button->IsInteractable())
                ways.push_back(button);
    return ways;
}

}

TEST(WayOut, OfEveryPanelLeavesThePlayerFree)
{
    Play play("Gameplay", FirstEconomy);
    play.RunFor(0.5f);
    GameCanvas& hud = *GameCanvas::Instance;
    const std::string id = OwnedCars::Add({.carId = 3, .buyPrice = 9000, .damage = 6, .dirt = 7, .fuel = 20});
    SceneObject* car = CarLoader::Instantiate(id, Vec3(0, 20, 0), Quat(1, 0, 0, 0));
    car->Get<CarCustomization>()->CarPrefId = id;
    car->Get<CarInfoRandomizer>()->isPurchased = true;
    LiftStationSpot::instance->currentCar = car;
    AutomaticCarWashTrigger::instance->currentCar = car;
    const auto select = [&](void (GameCanvas::*open)()) {
        return [&hud, car, open] {
            hud.CurrentSelectedCar = car;
            (hud.*open)();
        };
    };
    std::vector<std::pair<std::string, std::function<void()>>> openers{
        {"repair", [&] { hud.showPanelCarRepair(); }},
        {"wash", [&] { hud.showPanelAutomaticCarWash(); }},
        {"inspection", [&] { hud.showPanelCarInspection(); }},
        {"options", select(&GameCanvas::Show_Panel_CarOptions)},
        {"tow", select(&GameCanvas::Show_Panel_CarTowing)},
        {"to repair", select(&GameCanvas::Show_Panel_TeleportToRepair)},
        {"to the pump", select(&GameCanvas::Show_Panel_TeleportToGasStation)},
        {"to the wash", select(&GameCanvas::Show_Panel_TeleportToAutoCarWash)},
        {"truck", [&] { hud.Show_Panel_JunkyardBuyCarTow(); }},
        {"note", [&] { hud.Show_Note("Back at five."); }},
        {"summary", [&] { hud.Show_Panel_Sleeping(0, 0); }},
        {"pause", [&] { Find::First<PauseMenu>()->PauseGame(); }},
    };
    for (const auto& [name, panel] : EnumNames<PanelId>::list)
        openers.emplace_back(name, [id = panel] { PopupQueue::ShowNow(PanelHandle(id)); });

    int opened = 0;
    for (const auto& [name, open] : openers) {
        open();
        play.RunFor(1.5f);
        opened += !WaysOut().empty();
        for (int tries = 0; tries < 4 && !WaysOut().empty(); ++tries) {
            for (const Ref<Button>& way : WaysOut())
                if (way)
                    way->Press();
            play.RunFor(0.5f);
        }
        EXPECT_TRUE(WaysOut().empty()) << name << " stays open";
        EXPECT_TRUE(IsPlayerFree()) << name;
    }
    EXPECT_GT(opened, 40);
}

TEST(WayOut, OpensWhenTheLastOneLetsThePlayerGo)
{
    Play play("Gameplay", FirstEconomy);
    play.RunFor(0.5f);
    GameCanvas& hud = *GameCanvas::Instance;
    hud.SuspendPlay("Test");
    hud.Panel_CarOptions->SetActive(true);
    hud.Panel_CarTowing->SetActive(true);
    hud.Panel_CarOptions->SetActive(false);
    EXPECT_FALSE(IsPlayerFree());
    hud.ResumePlay("Test");
    EXPECT_FALSE(IsPlayerFree());
    hud.Panel_CarTowing->Destroy();
    EXPECT_TRUE(IsPlayerFree());

    hud.SuspendPlay("Test", HudBehind::Map);
    hud.Panel_CarOptions->SetActive(true);
    EXPECT_FALSE(hud.MiniMap->IsActive());
    hud.Panel_CarOptions->SetActive(false);
    EXPECT_TRUE(hud.MiniMap->IsActive()) << "he drives on, and sees where";
    EXPECT_FALSE(hud.Panel_GameUI->IsActive());
}

TEST(WayOut, IsThereWhateverThePlayerPressesTwice)
{
    Play play("Gameplay", FirstEconomy);
    play.RunFor(0.5f);
    GameCanvas& hud = *GameCanvas::Instance;
    hud.ToogleMap();
    hud.ToogleMap();
    EXPECT_TRUE(IsPlayerFree()) << "he looked at the map";

    PauseMenu& menu = *Find::First<PauseMenu>();
    menu.PauseGame();
    play.RunFor(2);
    menu.PauseGame();
    play.RunFor(2);
    EXPECT_TRUE(play.Press("ResumeGame"));
    EXPECT_TRUE(IsPlayerFree()) << "he paused";

    const std::string id = OwnedCars::Add({.carId = 3, .buyPrice = 9000, .damage = 6, .dirt = 7, .fuel = 20});
    SceneObject* car = CarLoader::Instantiate(id, Vec3(0, 20, 0), Quat(1, 0, 0, 0));
    hud.CurrentSelectedCar = car;
    hud.EnterCar();
    hud.EnterCar();
    play.RunFor(0.5f);
    car->Destroy();
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("ExitCar"));
    EXPECT_TRUE(IsPlayerFree()) << "the car has gone from under him";
}
