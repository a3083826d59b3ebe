// What services cost and how long they take, and what pays for them in place of coins.
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "game/EconomyTesting.h"
#include "state/ServicePrices.h"
#include "state/VouchersV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarInvestment.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/WheelTokensV2.h"

using namespace Hearthforge;
using Voucher = VouchersV2::Kind;

namespace {

class Services : public EconomyTesting {
protected:
    Services()
    {
        scene->Add<CarsInfo>()->carinfo.resize(4);
        CarsInfo::instance->carinfo[3].CarPrice = 10000;
        car->Add<CarCustomization>()->CarId = 3;
        info->damage = 4;
        info->dirty = 7;
        info->carFuel = 40;
    }
    ~Services() override
    {
        car->Destroy();
        scene->Destroy();
    }

    // A model worth 24000 with a dent in its hood.
    void PlayV2()
    {
        Play("v2");
        info->hasV2State = true;
        info->v2Max = 24000;
        info->v2State.body.hood = 1;
        info->v2State.dirt = 0.3;
        info->v2State.fuel = 0.5;
    }

    SceneObject* scene = SceneObject::Create("Scene");
    SceneObject* car = SceneObject::Create("Car");
    CarInfoRandomizer* info = car->Add<CarInfoRandomizer>();
};

TEST_F(Services, CostByPointsInTheFirstEconomy)
{
    EXPECT_EQ(ServicePrices::Refuel(car), 120);
    EXPECT_EQ(ServicePrices::Wash(car), 350);
    EXPECT_EQ(ServicePrices::Repair(car), 700);
    Prefs::SetInt("repairprice5", 1);
    EXPECT_EQ(ServicePrices::Repair(car), 665);
    EXPECT_EQ(ServicePrices::Repaint(car), 0);
    EXPECT_EQ(ServicePrices::Tow(car), 5);
    EXPECT_TRUE(ServicePrices::TowInGems(car));
    EXPECT_FALSE(ServicePrices::TooCleanToWash(car));
    EXPECT_EQ(ServicePrices::SpeedUpGems(car, 10, 1, 100), 10);
    EXPECT_EQ(ServicePrices::RepairSeconds(car), 30);
    Prefs::SetInt("carrepairtime", 1);
    EXPECT_EQ(ServicePrices::RepairSeconds(car), 18.75f);

    SceneObject* cart = SceneObject::Create("Cart");
    for (const int32_t price : {ServicePrices::Refuel(cart), ServicePrices::Wash(cart),
                                ServicePrices::Repair(cart), ServicePrices::Repair(nullptr)})
        EXPECT_EQ(price, 0);
    cart->Destroy();
}

TEST_F(Services, CostByTheModelInTheSecondEconomy)
{
    PlayV2();
    EXPECT_EQ(ServicePrices::Refuel(car), 80);
    Prefs::SetInt("HouseUpgradeLevel", 1);
    EXPECT_EQ(ServicePrices::Refuel(car), 64);
    EXPECT_EQ(ServicePrices::Wash(car), 340);
    EXPECT_EQ(ServicePrices::Repair(car), 1440);
    Prefs::SetInt("v2skill_2_0", 1);
    Prefs::SetInt("v2skill_2_3", 1);
    EXPECT_EQ(ServicePrices::Repair(car), 1397); // 3 % less

    for (const int step : {11, 12, 14, 15}) {
        Prefs::SetInt("v2_tut_step", step);
        EXPECT_EQ(ServicePrices::Repair(car), step == 12 || step == 14 ? 480 : 1397) << step;
    }

    EXPECT_EQ(ServicePrices::RepairSeconds(car), 30);
    info->v2RepairSecondsPaid = 45;
    EXPECT_EQ(ServicePrices::RepairSeconds(car), 45);
    info->SaveRepair();
    EXPECT_EQ(info->v2RepairSecondsPaid, 30) << "not those of the repair before";
    info->v2IsWreck = true;
    info->SaveCarPaintAndRust();
    EXPECT_EQ(ServicePrices::PaintSeconds(car), 240) << "of a wreck, though it is none any more";

    EXPECT_EQ(ServicePrices::Tow(car), 280);
    EXPECT_FALSE(ServicePrices::TowInGems(car));
    ServicePrices::TowFromListCar = car;
    EXPECT_EQ(ServicePrices::Tow(car), 20);
    EXPECT_TRUE(ServicePrices::TowInGems(car));
    ServicePrices::TowFromListCar = nullptr;
    info->v2IsWreck = true;
    EXPECT_EQ(ServicePrices::Tow(car), 60);

    info->v2DirtAtMinute = 12 * 60; // now
    EXPECT_FALSE(ServicePrices::TooCleanToWash(car));
    info->v2State.dirt = 0.01;
    EXPECT_TRUE(ServicePrices::TooCleanToWash(car));

    info->hasV2State = false;
    EXPECT_EQ(ServicePrices::Wash(car), 0) << "the first economy's price of a car that was just clean";
}

TEST_F(Services, ArePaidWithVouchers)
{
    PlayV2();
    EXPECT_GT(VouchersV2::Needed(car, Voucher::Repair), 0);
    info->v2IsWreck = true;
    EXPECT_EQ(VouchersV2::Needed(car, Voucher::Paint), 2);
    EXPECT_EQ(VouchersV2::Needed(nullptr, Voucher::Wash), 1);

    Log::Capture log;
    Prefs::SetInt("v2_vouchers_wash", -3);
    EXPECT_EQ(VouchersV2::Count(Voucher::Wash), 0);
    VouchersV2::Add(Voucher::Wash, 2, {"daily_reward"});
    EXPECT_EQ(VouchersV2::Count(Voucher::Wash), 2);
    EXPECT_FALSE(VouchersV2::TryUse(Voucher::Wash, 3, {"service"}));
    EXPECT_TRUE(log.Contains("insufficient_funds currency=voucher_wash needed=3 balance=2"));
    EXPECT_TRUE(VouchersV2::TryUse(Voucher::Wash, 2, {"service"}));
    EXPECT_TRUE(log.Contains("economy_txn currency=voucher_wash flow=sink amount=2 balance=0"));
    EXPECT_EQ(Prefs::GetInt("v2c_vouchers_used"), 2);

    EXPECT_FALSE(WheelTokensV2::TryUse());
    WheelTokensV2::Add(1, {"daily_reward"});
    EXPECT_TRUE(WheelTokensV2::TryUse());
    EXPECT_EQ(WheelTokensV2::Count(), 0);
}

TEST_F(Services, AddUpToWhatACarHasTaken)
{
    auto* custom = car->Get<CarCustomization>().Get();
    custom->BodyPaintPrice = 800;
    custom->wheelsCollection.resize(5);
    custom->wheelsCollection[4].Price = 2400;
    EXPECT_EQ(CarInvestment::Of(car), 0);
    custom->CarPrefId = "car3_1";

    OwnedCar owned("car3_1");
    owned.Set(CarKeys::CleanPaid, 350);
    owned.Set(CarKeys::BodyColor, {1, 0, 0, 1});
    owned.Set(CarKeys::Wheels, 9);
    EXPECT_EQ(CarInvestment::Of(car), 1150);
    owned.Set(CarKeys::Wheels, 4);
    EXPECT_EQ(CarInvestment::Of(car), 3550);
    custom->engineCollection = {{.Price = 100}, {.Price = 200}, {.Price = 400}};
    owned.Set(CarKeys::Engine, 1);
    EXPECT_EQ(CarInvestment::Of(car), 3850);
    owned.Delete(CarKeys::Engine);

    Play("v2");
    owned.Set(CarKeys::Brakes, 2);
    owned.Set(CarKeys::SpentOnServices, 100);
    EXPECT_EQ(CarInvestment::Of(car), 100 + 2 * 800 + 2400);
}

}
