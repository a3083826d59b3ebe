// A day whose every part ends with the game being killed: the next part begins with all that the player had,
// and nothing was paid or given twice.
#include "engine/core/Find.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "meta/SkillTreeManager.h"
#include "meta/XpV2.h"
#include "packages/adverts/AdvertScreen.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "services/CarWashSpot.h"
#include "services/GasStationSpot.h"
#include "services/LiftStationSpot.h"
#include "startup/Ads/AdsManager.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/VouchersV2.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "town/WorldMapIconView.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/menus/UpgradeMenu.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

#include <fmt/format.h>

#include <fstream>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Hearthforge;

namespace {

std::string Possessions()
{
    std::string all;
    for (const char* key : {"Money", "Gems", "Experience", "PlayerLevel", "LastLevelPopupShown",
                            "SkillPoints", "Day", "TotalTaxes", "TaxesDaysPassed", "FreeRepair",
                            "FreeCarWash", "FreeNegociations", "TaskRepair", "TaskCarWash", "TaskCarRefuel",
                            "CarsSoldToday", "CarsSold_finished", "carnegociation5", "v2skill_0_0"})
        all += fmt::format("{} {}, ", key, Prefs::GetInt(key));
    return all + fmt::format("wash vouchers {}", VouchersV2::Count(VouchersV2::Kind::Wash));
}

SceneObject* Car()
{
    return ShowroomParkingSpots::instance->GetOwnedCars().at(0);
}

void PayForRepair(Play& play)
{
    GameCanvas& hud = *GameCanvas::Instance;
    const int32_t money = Prefs::GetInt("Money"), gems = Prefs::GetInt("Gems");
    LiftStationSpot::instance->currentCar = Car();
    hud.showPanelCarRepair();
    Play::Call(hud, "PayRepairCar");
    play.RunFor(0.5f);
    Play::Call(hud, "BuyInstantRepair");
    EXPECT_EQ(Prefs::GetInt("Money"), money - hud.repairCost);
    EXPECT_LT(Prefs::GetInt("Gems"), gems);
}

void WashAndRefuelForFree(Play& play)
{
    CarWashSpot::instance->currentCar = Car();
    Play::Call(*GameCanvas::Instance, "UseFreeCarWashing");
    EXPECT_EQ(Prefs::GetInt("TaskCarWash"), 1);

    AdsManager::Instance().InitAds();
    play.RunFor(2);
    GasStationSpot::instance->currentCar = Car();
    Car()->Get<CarInfoRandomizer>()->hasPaidForFuel = false;
    Play::Call(*GameCanvas::Instance, "UnlockFuelRewarded");
    play.RunFor(6);
    EXPECT_TRUE(AdvertScreen::IsOpen());
    EXPECT_EQ(Prefs::GetInt("TaskCarRefuel"), 1);
}

void GainLevel(Play& play)
{
    const int32_t level = Prefs::GetInt("PlayerLevel"), money = Prefs::GetInt("Money");
    if (EconomyService::IsV2())
        XpV2::Grant(200);
    else
        AdvancedGameManager::Instance->Get(CollactableType::Experience, 50);
    EXPECT_TRUE(play.WaitUntil([level] { return Prefs::GetInt("LastLevelPopupShown") > level; }, 6));
    EXPECT_GT(Prefs::GetInt("Money"), money);
}

void ClaimAndLearn(Play& play)
{
    const int32_t gems = Prefs::GetInt("Gems"), points = Prefs::GetInt("SkillPoints");
    PanelHandle(PanelId::MissionsTaskMenu).SetActive(true);
    play.RunFor(0.5f);
    EXPECT_TRUE(play.Press("OnClickGetGem"));
    EXPECT_GT(Prefs::GetInt("Gems"), gems);
    EXPECT_GE(Prefs::GetInt("CarsSold_finished"), 1);
    play.PressKey(Key::Escape);

    UpgradeMenu::Open(UpgradeMenu::SkillsPageIndex);
    play.RunFor(1);
    SkillTreeManager& page = *Find::First<SkillTreeManager>();
    page.SelectSkill(page.skills[0]);
    EXPECT_TRUE(play.Press("UpgradeSelectedSkill"));
    EXPECT_EQ(Prefs::GetInt("SkillPoints"), points - 1);
}

void WaitForNight(Play& play)
{
    DayNightManager& clock = *DayNightManager::Instance;
    clock.time = clock.sunSetHour * 3600 - 60;
    EXPECT_TRUE(play.WaitUntil([&clock] { return clock.isDark; }, 10));
    EXPECT_GT(Prefs::GetInt("TotalTaxes"), 0);
}

void SleepTwice(Play&)
{
    DayNightManager& clock = *DayNightManager::Instance;
    EXPECT_TRUE(clock.isDark);
    const int32_t day = clock.day;
    clock.Sleep();
    const std::string after = Possessions();
    clock.Sleep();
    EXPECT_EQ(Possessions(), after);
    EXPECT_EQ(clock.day, day + 1);
}

void LookAround(Play&) {}

// In a process of its own. What the player has in the end is written to `list`.
void Live(const std::filesystem::path& folder, void (*part)(Play&))
{
    const std::filesystem::path list = folder / "list";
    const pid_t game = fork();
    if (game != 0) {
        int status = 0;
        waitpid(game, &status, 0);
        EXPECT_EQ(status, 0);
        return;
    }
    Play play("Gameplay", {}, false, folder);
    play.RunFor(1);
    std::string had;
    std::getline(std::ifstream(list), had);
    if (!had.empty())
        EXPECT_EQ(Possessions(), had);
    EXPECT_FALSE(ShowroomParkingSpots::instance->DealershipOpen);
    ShowroomParkingSpots::instance->DealershipOpen = true;

    part(play);
    play.RunFor(0.1f);
    std::ofstream(list) << Possessions() << std::endl;
    std::this_thread::sleep_for(std::chrono::milliseconds(200)); // until the disk has it
    _exit(testing::Test::HasFailure());
}

}

class KilledDay : public testing::TestWithParam<const char*> {};

TEST_P(KilledDay, GoesOnWithAllThatWasPaidAndWon)
{
    std::string name = std::filesystem::temp_directory_path() / "day-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    {
        PrefStore store;
        store.Open(folder / "save.db");
        store.SetText("DealershipName", "Sunny Motors");
        store.SetText("EconomyVariant", GetParam());
        store.SetText("MyGarageCars", "car3_1,");
        for (const auto& [key, value] :
             std::initializer_list<std::pair<const char*, int32_t>>{{"CarsSold", 6},
                                                                    {"SkillPoints", 1},
                                                                    {"Money", 36000},
                                                                    {"Gems", 48},
                                                                    {"Experience", 90},
                                                                    {"FreeCarWash", 1},
                                                                    {"v2_tut_step", 16},
                                                                    {"Day", 2},
                                                                    {"v2_vouchers_wash", 3},
                                                                    {"carRepairvalue_car3_1", 6},
                                                                    {"carCleanvalue_car3_1", 7},
                                                                    {"carFuelvalue_car3_1", 20}})
            store.SetInt(key, value);
        store.CommitNow();
    }
    for (void (*part)(Play&) :
         {PayForRepair, WashAndRefuelForFree, GainLevel, ClaimAndLearn, WaitForNight, SleepTwice, LookAround})
        Live(folder, part);
    std::filesystem::remove_all(folder);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, KilledDay, testing::Values("v1", "v2"),
                         [](const auto& tested) { return std::string(tested.param); });

TEST(KilledJourney, GivesTheFareBackToWhoeverDidNotGetThere)
{
    std::string name = std::filesystem::temp_directory_path() / "ride-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    constexpr int32_t Full = 90000;
    const auto rideFor = [&folder](const Play::Save& save, int32_t purse, float seconds) {
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("Gameplay", save, false, folder);
            play.RunFor(2);
            EXPECT_EQ(Prefs::GetInt("Money"), purse);
            WorldMap::instance->ToggleSize();
            play.RunFor(1);
            Find::Object("NeighbourHoodMinimap")->Get<WorldMapIcon>()->View->Tap();
            play.RunFor(0.5f);
            EXPECT_TRUE(play.Press("PayBusStop"));
            play.RunFor(seconds);
            EXPECT_LT(Prefs::GetInt("Money"), purse);
        }));
    };
    rideFor(Experienced("v1", {{"DayTime", 12 * 3600.0f}}), Full, 1);
    rideFor({}, Full, 25);
    rideFor({}, Full - GlobalFunctions::BusStopTeleportPrice, 1);
    std::filesystem::remove_all(folder);
}
