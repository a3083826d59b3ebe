// A car bought in the main menu, where there is neither yard nor HUD.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "play/Play.h"
#include "state/PlayerStats.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "store/PurchasesV2.h"
#include "ui/menus/CarSelection.h"
#include "ui/menus/MenuScript.h"

#include <gtest/gtest.h>

TEST(MenuGarage, SellsEachModelOnce)
{
    constexpr int32_t price = 9800;
    Play play("MainMenuScene", {{"EconomyVariant", "v1"}, {"Money", 3 * price}});
    play.RunFor(1);
    CarSelection& garage = *CarSelection::instance;
    garage.Select(3, "");
    Hearthforge::CarsInfo::instance->carinfo[3].CarPrice = price;
    EXPECT_FALSE(play.Press("BuyCar")) << "he is asked first";
    Find::Object("Canvas")->FindChild("Question")->SetActive(true);
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("BuyCar"));
    garage.BuyCar();
    EXPECT_EQ(Prefs::GetInt("Money"), 2 * price);
    EXPECT_EQ(OwnedCars::Ids(), std::vector<std::string>{"car3_1"});
    EXPECT_EQ(PlayerStats::MoneySpentOnCars(), price);
    const OwnedCar record("car3_1");
    EXPECT_EQ(record.Get(CarKeys::InitialBuyPrice), price);
    EXPECT_EQ(record.Get(CarKeys::Mileage), 99999);
    EXPECT_EQ(Prefs::GetInt("currentSelectedCar"), 3);

    Prefs::SetInt("currentSelectedCar", 0);
    garage.ShowMyGarageCars();
    EXPECT_EQ(Prefs::GetInt("currentSelectedCar"), 3) << "with others he drives what he sees here";
}

TEST(MenuGarage, OnlyShowsCarsInTheSecondEconomy)
{
    Play play("MainMenuScene", {{"EconomyVariant", "v2"}, {"Money", 90000000}});
    play.RunFor(1);
    CarSelection& garage = *CarSelection::instance;
    garage.Select(3, "");
    EXPECT_FALSE(garage.BuyBtn->IsActive());
    garage.BuyCar();
    EXPECT_TRUE(OwnedCars::Ids().empty());
    PurchasesV2::Grant(PurchasesV2::Coins1);
    EXPECT_EQ(MenuScript::Instance->Text_Money->Text(), "90.064.000");
}

TEST(MenuGarage, LeavesItToAPhoneToEndTheGame)
{
    for (const bool byTouch : {false, true}) {
        Play play("MainMenuScene", {}, byTouch);
        play.RunFor(0.5f);
        EXPECT_EQ(bool(Find::Object("Quit")), !byTouch);
    }
}
