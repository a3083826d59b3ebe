// Which economy an install plays, from launch to launch, and the numbers that follow from it.
#include "engine/core/Log.h"
#include "game/EconomyTesting.h"
#include "state/GlobalFunctions.h"

namespace {

using EconomyHost = EconomyTesting;

TEST_F(EconomyHost, FollowsTheStoredChoiceUntilItIsSettled)
{
    EXPECT_FALSE(EconomyService::IsV2());
    Play(" V2 ");
    EXPECT_TRUE(EconomyService::IsV2());
    Prefs::SetText("EconomyVariant", "v1");
    EXPECT_TRUE(EconomyService::IsV2()) << "the choice changed in the middle of a launch";
}

TEST_F(EconomyHost, TakesANewPlayerToTheSecondEconomyAndKeepsHimThere)
{
    RemoteConfig::Receive("econ_variant", "v2");
    Prefs::SetInt("Experience", 1500);
    Log::Capture log;
    EconomyService::Resolve(true);
    EXPECT_TRUE(EconomyService::IsV2());
    EXPECT_EQ(Prefs::GetText("EconomyVariant"), "v2");
    EXPECT_EQ(Prefs::GetInt("v2_save_version"), 5);
    EXPECT_TRUE(log.Contains("econ_assigned variant=v2 source=remote_config"));
    const int32_t experience = Prefs::GetInt("Experience");

    RemoteConfig::Receive("econ_variant", "v1");
    EconomyService::StartAnew();
    const size_t before = log.Lines().size();
    EconomyService::Resolve(false);
    EconomyService::Resolve(true);
    EXPECT_TRUE(EconomyService::IsV2());
    EXPECT_EQ(Prefs::GetInt("Experience"), experience) << "converted twice";
    for (size_t i = before; i < log.Lines().size(); ++i)
        EXPECT_FALSE(log.Lines()[i].message.starts_with("[Telemetry] econ_assigned"));
}

TEST_F(EconomyHost, LeavesTheSecondEconomyForGoodWhenItIsSwitchedOff)
{
    Play("v2");
    RemoteConfig::Receive("econ_kill_switch", "true");
    Log::Capture log;
    EconomyService::Resolve(false);
    EXPECT_FALSE(EconomyService::IsV2());
    EXPECT_EQ(Prefs::GetText("EconomyVariant"), "v1");
    EXPECT_TRUE(log.Contains("econ_assigned variant=v1 source=kill_switch"));
    EXPECT_FALSE(log.Contains("econ_assigned variant=v2"));
    EXPECT_FALSE(Prefs::Has("v2_save_version"));
}

TEST_F(EconomyHost, DrawsFromOneIdForLife)
{
    const std::string id = EconomyService::SaveId();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(id.find_first_not_of("0123456789abcdef"), std::string::npos);
    EXPECT_EQ(EconomyService::SaveId(), id);
    Prefs::DeleteAll();
    EXPECT_NE(EconomyService::SaveId(), id);
}

TEST_F(EconomyHost, TurnsTheFirstEconomysPricesIntoItsOwn)
{
    EXPECT_EQ(GlobalFunctions::parkingSpotCost(), 5000);
    EXPECT_EQ(GlobalFunctions::carTowingPrice(), 5);
    EXPECT_EQ(GlobalFunctions::LevelGate(5), 5);
    Play("v2");
    EXPECT_EQ(GlobalFunctions::parkingSpotCost(), 8000);
    EXPECT_EQ(GlobalFunctions::carTowingPrice(), 10);
    EXPECT_EQ(GlobalFunctions::OurCoins(5), 8);
    EXPECT_EQ(GlobalFunctions::OurCoins(1), 2);
    EXPECT_EQ(GlobalFunctions::OurCoins(-5), -8);
    EXPECT_EQ(GlobalFunctions::ProgressLevel(GlobalFunctions::LevelGate(5)), 5);
}

TEST_F(EconomyHost, MakesServicesLongerAsThePlayerRises)
{
    EXPECT_EQ(GlobalFunctions::ServiceSeconds(false), 30);
    for (const auto& [level, seconds] :
         {std::pair{0, 30.0f}, {3, 30.0f}, {7, 90.0f}, {11, 150.0f}, {40, 150.0f}}) {
        Prefs::SetInt("PlayerLevel", level);
        EXPECT_EQ(GlobalFunctions::ServiceSeconds(false), seconds) << level;
        EXPECT_EQ(GlobalFunctions::ServiceSeconds(true), seconds * 0.625f) << level;
    }
    Play("v2");
    Prefs::SetInt("PlayerLevel", GlobalFunctions::LevelGate(5));
    EXPECT_EQ(GlobalFunctions::ServiceSeconds(false), 60);
}

TEST_F(EconomyHost, LowersProfitsOnlyWhereThePublisherWants)
{
    Prefs::SetInt("PlayerLevel", 4);
    GlobalFunctions::ApplyGlobalMultipliers();
    EXPECT_EQ(GlobalFunctions::repairAddedValueMultiplier, 1.2f);
    RemoteConfig::Receive("enableProfitRegression", "1");
    GlobalFunctions::ApplyGlobalMultipliers();
    EXPECT_EQ(GlobalFunctions::repairAddedValueMultiplier, 1.15f);
    Prefs::SetInt("PlayerLevel", 5);
    GlobalFunctions::ApplyGlobalMultipliers();
    EXPECT_EQ(GlobalFunctions::repairAddedValueMultiplier, 1.15f);
    GlobalFunctions::repairAddedValueMultiplier = 1.2f;
}

}
