// What the save keeps of a car, and what goes with it.
#include "state/cars/OwnedCar.h"
#include "engine/prefs/Prefs.h"
#include "state/ColorText.h"
#include "state/cars/OwnedCars.h"
#include "trading/BuyerPanelStatsChat.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

namespace {

class OwnedCarTest : public testing::Test {
protected:
    void SetUp() override { Prefs::DeleteAll(); }
    void TearDown() override { Prefs::DeleteAll(); }
};

TEST_F(OwnedCarTest, TakeWithThemWhatOnlyTheyNeeded)
{
    OwnedCar sold("car12_1"), other("car12_10");
    for (const AnyCarKey* key : CarKeys::All()) {
        Prefs::SetInt(std::string(key->prefix) + "car12_1" + std::string(key->ending), 1);
        Prefs::SetInt(std::string(key->prefix) + "car12_10" + std::string(key->ending), 1);
    }
    sold.SetBought(CarKeys::BoughtWheels, 3);
    EXPECT_TRUE(Prefs::Has("CarWheelsUnlocked_3_CarId_car12_1"));
    EXPECT_FALSE(other.HasBought(CarKeys::BoughtWheels, 3));

    sold.Erase();
    for (const AnyCarKey* key : CarKeys::All()) {
        EXPECT_EQ(sold.Has(*key), key->afterCar != AfterCar::Erase) << key->prefix;
        EXPECT_TRUE(other.Has(*key)) << key->prefix;
    }
    for (const char* kept : {"carSalePrice_", "carTotaled_", "v2_jobreward_", "CarWindowsColor_",
                             "carParkingSpot_", "CarSuspensionFront_", "CarSuspensionRear_",
                             "CarCamberFront_", "CarCamberRear_", "tlm_car_ts_", "tlm_car_spend_"})
        EXPECT_TRUE(Prefs::Has(kept + std::string("car12_1"))) << kept;
}

TEST_F(OwnedCarTest, WithoutAnIdHaveAndLeaveNothing)
{
    Prefs::SetInt("CarWheelsCurrent_", 4);
    Prefs::SetText("CarColor_", ColorToText({1, 0, 0, 1}));
    OwnedCar stranger("");
    EXPECT_FALSE(stranger.Has(CarKeys::Wheels));
    EXPECT_EQ(stranger.Get(CarKeys::Wheels, -1), -1);
    EXPECT_EQ(stranger.Get(CarKeys::BodyColor, {0, 1, 0, 1}), (Color{0, 1, 0, 1}));

    stranger.Set(CarKeys::Wheels, 5);
    stranger.Set(CarKeys::Shine, 0.5f);
    stranger.Set(CarKeys::V2State, "0;0");
    stranger.SetBought(CarKeys::BoughtHoods, 0);
    stranger.Erase();
    EXPECT_EQ(Prefs::GetInt("CarWheelsCurrent_"), 4);
    EXPECT_FALSE(Prefs::Has("CarShine_"));
    EXPECT_FALSE(Prefs::Has("v2_state_"));
    EXPECT_FALSE(Prefs::Has("CarHoodsUnlocked_0_CarId_"));
}

TEST_F(OwnedCarTest, AreListedWithIdsOfTheirOwn)
{
    EXPECT_EQ(OwnedCars::Add({.carId = 12, .buyPrice = 9600, .damage = 2, .mileage = 20000}), "car12_1");
    EXPECT_EQ(OwnedCars::Add({.carId = 1}), "car1_2");
    EXPECT_EQ(Prefs::GetText("MyGarageCars"), "car12_1,car1_2,");
    const OwnedCar car("car12_1");
    EXPECT_EQ(car.Get(CarKeys::InitialBuyPrice), 9600);
    EXPECT_EQ(car.Get(CarKeys::DamageWhenBought), 2);
    EXPECT_EQ(car.Get(CarKeys::Mileage), 20000);

    OwnedCars::Remove("car12_1");
    EXPECT_EQ(Prefs::GetText("MyGarageCars"), "car1_2,");
    EXPECT_FALSE(car.Has(CarKeys::InitialBuyPrice));
    EXPECT_TRUE(OwnedCars::HasOwnedModel(12));
    EXPECT_EQ(OwnedCars::Add({.carId = 12}), "car12_3");
    EXPECT_EQ(OwnedCars::EverAdded(), 3);
    EXPECT_EQ(OwnedCars::ModelOf("car12_3"), 12);

    Prefs::Delete("GarageCarIdCounter"); // as in a damaged save
    EXPECT_EQ(OwnedCars::Add({.carId = 12}), "car12_4");
    Prefs::SetInt("GarageCarIdCounter", INT32_MAX);
    EXPECT_EQ(OwnedCars::Add({.carId = 12}), "car12_5");
}

TEST_F(OwnedCarTest, LeaveTheOthersInTheList)
{
    const char* const cases[][3] = {
        {"car1_1,car2_2,car3_3,", "car2_2", "car1_1,car3_3,"},
        {"car1_1,car2_2,car3_3,", "car1_1", "car2_2,car3_3,"},
        {"car1_1,car3_3", "car3_3", "car1_1"},
        {"car1_10,car1_1,", "car1_1", "car1_10,"},
        {"car1_1,", "car1_1", ""},
        {"car1_10, car2_2,,", "car1_1", "car1_10, car2_2,,"},
    };
    for (const auto& [before, removed, after] : cases) {
        Prefs::SetText("MyGarageCars", before);
        BuyerPanelStatsChat::RemoveCarFromGarage(removed);
        EXPECT_EQ(Prefs::GetText("MyGarageCars"), after) << before;
    }
    Prefs::SetText("MyGarageCars", "car12_3,,car4_5,");
    EXPECT_EQ(OwnedCars::Ids(), (std::vector<std::string>{"car12_3", "car4_5"}));
    Prefs::SetText("MyGarageCars", "car1_1");
    OwnedCars::Add({.carId = 5});
    EXPECT_EQ(OwnedCars::Ids().size(), 2u);
}

TEST_F(OwnedCarTest, KeepTheirColorsExactly)
{
    OwnedCar car("car3_2");
    car.Set(CarKeys::BodyColor, {1, 0.5f, 0, 1});
    EXPECT_EQ(Prefs::GetText("CarColor_car3_2"), "AAAAgD8AAAA/AAAAAAAAgD8=");
    const Color odd{0.1f, -3.7e-12f, 12345.678f, 0.999f};
    car.Set(CarKeys::BodyColor, odd);
    EXPECT_EQ(car.Get(CarKeys::BodyColor), odd);

    for (const char* damaged : {"", "AAAAgD8AAAA/AAAAAAAAgA==", "AQAAgD8AAAA/AAAAAAAAgD8=",
                                "AAAAgD8AAA*/AAAAAAAAgD8=", "1, 0.5, 0, 1"}) {
        Prefs::SetText("CarColor_car3_2", damaged);
        EXPECT_EQ(car.Get(CarKeys::BodyColor), (Color{0, 0, 0, 0})) << damaged;
    }
}

}

TEST(CarKeys, AreJoinedNowhereElse)
{
    for (const auto& entry : std::filesystem::recursive_directory_iterator(BM_SOURCE_DIR "/src")) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h")
            continue;
        std::ifstream file(entry.path());
        const std::string source(std::istreambuf_iterator<char>(file), {});
        for (const AnyCarKey* key : CarKeys::All())
            EXPECT_TRUE(entry.path().filename() == "CarKeys.h" ||
                        source.find('"' + std::string(key->prefix)) == source.npos)
                << entry.path() << " names " << key->prefix << ": use OwnedCar";
    }
}
