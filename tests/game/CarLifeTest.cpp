// A car is bought, lived with and sold: what the save keeps of it, in both economies.
#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketCarV2.h"
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "play/Play.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/SaleV2.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSaleTooltip.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/DrivingV2.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "state/cars/OwnedCarsV2.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

namespace {

Economy::MarketCarV2 CarOnOffer()
{
    Economy::MarketCarV2 offer{.model = Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), 3)};
    offer.state.body = {0.5, 0, 0.5, 0, 0.5, 0.5, 0, 0};
    offer.state.fuel = 0.1;
    offer.state.dirt = 0.35;
    offer.km = 120000;
    offer.ask = 9600;
    return offer;
}

std::vector<std::string> KeysLeftOf(const std::string& id)
{
    std::vector<std::string> left;
    for (const AnyCarKey* key : CarKeys::All())
        if (OwnedCar(id).Has(*key))
            left.emplace_back(key->prefix);
    return left;
}

}

TEST(CarLife, OfTheSecondEconomy)
{
    Play play("TestGround", {{"EconomyVariant", "v2"}, {"Money", 10600}, {"Day", 10}});
    Log::Capture log;
    SceneObject* car =
        OwnedCarsV2::Give(CarOnOffer(), {.source = "laptop", .price = Coins(9600), .listPrice = 9900});
    const std::string id = car->Get<CarCustomization>()->CarPrefId;
    EXPECT_EQ(id, "car3_1");
    EXPECT_TRUE(log.Contains("car_source=laptop price=9600 list_price=9900"));
    CarInfoRandomizer* info = car->Get<CarInfoRandomizer>();
    EXPECT_EQ(info->damage, 2); // 2.5 to the even neighbour
    EXPECT_EQ(info->dirty, 4);
    EXPECT_EQ(info->carFuel, 90);
    EXPECT_EQ(Prefs::GetText("v2_state_car3_1").substr(0, 16), "0.25;0;0.1;0.35;");

    info->SaveRepair();
    EXPECT_GT(ServicePrices::RepairSeconds(car), 30) << "those paid for, while it is repaired";
    Telemetry::ServiceUsed("repair", "coins", 700, "coins", id, "F");
    car->Get<Body>()->SetKinematic(true);
    DrivingV2::Ensure(car);
    info->isInCar = true;
    for (int i = 0; i <= 30; ++i) { // 1.2 km
        car->SetPosition({6, 0.62f, i % 2 ? 6.0f : 46.0f});
        play.RunFor(Play::Frame / 2);
    }
    info->isInCar = false;
    play.RunFor(0.1f);
    car->SetPosition({6, 0.62f, 6});
    car->Get<CarCustomization>()->SavePos();
    OwnedCar(id).Set(CarKeys::BodyColor, {1, 0, 0, 1});
    const Economy::CarStateV2 left = info->v2State;
    const int32_t value = info->carRealPriceGold;
    EXPECT_GT(left.fuel, 0.12);
    car->Destroy();

    car = CarLoader::Instantiate(id, Vec3(0), Quat(1, 0, 0, 0));
    car->Get<CarCustomization>()->CarPrefId = id;
    play.RunFor(0.1f);
    info = car->Get<CarInfoRandomizer>();
    EXPECT_EQ(info->v2State, left);
    EXPECT_EQ(info->carRealPriceGold, value);
    EXPECT_EQ(info->carMileage, 120001);
    EXPECT_TRUE(info->fullydamagerepair);
    const SceneObject& paint = *car->Get<CarCustomization>()->CarBodyColor;
    EXPECT_EQ(paint.Get<MeshRenderer>()->materials.At(0)->GetColor(PropertyId("_BaseColor")),
              (Color{1, 0, 0, 1}));
    EXPECT_TRUE(car->Get<CarCustomization>()->LoadPos());
    EXPECT_LT(glm::distance(car->Position(), Vec3(6, 0.64f, 6)), 0.03f);
    EXPECT_EQ(Prefs::GetInt("v2c_repairs"), 1) << "what was earned is paid at the latest now";

    // It shows again what has happened since, whatever was paid before.
    info->ApplyV2Job([](Economy::CarStateV2& state) { state.SetDamage(0.5); });
    EXPECT_FALSE(info->fullydamagerepair);
    EXPECT_EQ(info->damage, 5);
    EXPECT_EQ(info->v2RepairSecondsPaid, 0) << "the next repair takes its own time";

    const std::string record = Prefs::GetText("v2_state_car3_1");
    const auto failingRepair = [](Economy::CarStateV2& state) {
        state.SetDamage(0);
        throw std::runtime_error("no such part");
    };
    EXPECT_THROW(info->ApplyV2Job(failingRepair), std::runtime_error);
    info->SaveV2State();
    EXPECT_EQ(info->v2State.Damage(), 0.5);
    EXPECT_EQ(Prefs::GetText("v2_state_car3_1"), record);

    SceneObject* sameCar = CarLoader::Instantiate("car3", Vec3(0), Quat(1, 0, 0, 0));
    sameCar->Get<CarCustomization>()->CarPrefId = id;
    {
        AllOrNothing handOver; // which fails after the sale
        SaleV2::Complete(*sameCar, 5000, "seller");
        EXPECT_EQ(PlayerStats::CarsInGarage(), 0);
    }
    EXPECT_EQ(PlayerStats::CarsInGarage(), 1);
    EXPECT_EQ(Prefs::GetInt("Money"), 1000);
    EXPECT_EQ(PlayerStats::CarsSold(), 0);
    EXPECT_EQ(Prefs::GetText("v2_state_car3_1"), record);
    play.RunFor(0.1f);
    EXPECT_EQ(AdvancedGameManager::Instance->playerValues.Money, 1000);

    SaleV2::Complete(*car, 12000, "seller");
    EXPECT_TRUE(log.Contains("buy_price=9600 invested=700 profit=1700"));
    EXPECT_EQ(Prefs::GetInt("Money"), 13000);
    const Economy::XpValues& xp = EconomyService::Profile().xp;
    EXPECT_EQ(Prefs::GetInt("Experience"), xp.buy + xp.repair + xp.sell);
    EXPECT_EQ(Prefs::GetInt("CarsTotalPriceToday"), 12000);
    EXPECT_EQ(PlayerStats::CarsSold(), 1);
    EXPECT_EQ(PlayerStats::SalesProfit(), 2400);
    EXPECT_EQ(Prefs::GetInt("v2c_profit_sales"), 1);
    EXPECT_EQ(PlayerStats::CarsInGarage(), 0);
    EXPECT_EQ(KeysLeftOf(id), std::vector<std::string>());

    // Sold to two at once
    sameCar = CarLoader::Instantiate("car3", Vec3(0), Quat(1, 0, 0, 0));
    sameCar->Get<CarCustomization>()->CarPrefId = id;
    EXPECT_FALSE(SaleV2::Complete(*sameCar, 12000, "request"));
    EXPECT_EQ(Prefs::GetInt("Money"), 13000);
}

TEST(CarLife, OfTheFirstEconomy)
{
    Play play("TestGround", {{"EconomyVariant", "v1"}, {"Money", 10000}});
    Content::Template("CarsInfo")->Instantiate();
    CarsInfo::instance->carinfo[12].CarPrice = 10000;
    SceneObject* car = CarLoader::Instantiate("car12", Vec3(0), Quat(1, 0, 0, 0));
    CarInfoRandomizer* info = car->Get<CarInfoRandomizer>();
    info->damage = 4;
    info->paintAndRust = 6;
    info->dirty = 5;
    info->carFuel = 40;
    info->CalculateCarPrice();
    EXPECT_EQ(info->carRealPriceGold, 7300);
    EXPECT_GE(info->carNormalPrice, 10000);
    EXPECT_LE(info->carNormalPrice, 12000);
    const std::string id = OwnedCars::Take(*car, 9600);
    const auto buyAgain = [car] { // as with a second click
        AllOrNothing purchase;
        Prefs::SetInt("Money", Prefs::GetInt("Money") - 9000);
        OwnedCars::Take(*car, 9000);
        purchase.Keep();
    };
    EXPECT_THROW(buyAgain(), std::runtime_error);
    EXPECT_EQ(Prefs::GetInt("Money"), 10000);
    EXPECT_EQ(PlayerStats::CarsInGarage(), 1);
    EXPECT_FALSE(OwnedCar(id).Has(CarKeys::V2State));

    info->SaveCarClean();
    info->SaveRepair();
    info->SaveCarFuel();
    EXPECT_EQ(info->carRealPriceGold, 9400);
    info->SaveCarInspection();
    info->SaveCarSalePrice(11000);
    car->Destroy();

    car = CarLoader::Instantiate(id, Vec3(0), Quat(1, 0, 0, 0));
    car->Get<CarCustomization>()->CarPrefId = id;
    play.RunFor(0.1f);
    info = car->Get<CarInfoRandomizer>();
    EXPECT_EQ(info->TotalRepairCosts, 5 * 50 + (100 + 4 * 150) + 2 * 60);
    EXPECT_TRUE(info->fullycarclean && info->fullydamagerepair && info->carHasBeenInspected);
    EXPECT_EQ(info->paintAndRust, 6);
    EXPECT_EQ(info->carRealPriceGold, 9400);
    EXPECT_EQ(info->SavedInitialBuyPrice(), 9600);
    info->PutCarOnSale();
    EXPECT_TRUE(info->saleTooltip->Object().IsActive());
    EXPECT_EQ(info->saleTooltip->priceText->Text(), "11.000$");
    info->PutCarOutOfSale();
    EXPECT_FALSE(info->saleTooltip->Object().IsActive());

    OwnedCar record(id);
    record.Set(CarKeys::WindowsColor, {0, 0, 0, 1});
    record.Set(CarKeys::ParkingSpot, 2);
    SceneObject::Create("showroom")->Add<ShowroomParkingSpots>();
    GameCanvas::RemoveOwnedCarV2(*car);
    EXPECT_EQ(PlayerStats::CarsInGarage(), 0);
    EXPECT_EQ(KeysLeftOf(id), (std::vector<std::string>{"carSalePrice_", "CarWindowsColor_"}));
}

// Older saves have fewer fields.
TEST(CarLife, GoesOnFromAnyReadableState)
{
    Play play("TestGround", {{"EconomyVariant", "v2"}, {"EconomySaveId", "a"}});
    SceneObject* car = SceneObject::Create("Car");
    CarInfoRandomizer* info = car->Add<CarInfoRandomizer>();
    for (const char* unreadable : {"", "0;0;0;0;0;0;0", "0.2;0;0;0;x;0;0;24000", "0;0;0;0;0;0;0;1.5"}) {
        Prefs::SetText("v2_state_car3_1", unreadable);
        EXPECT_FALSE(info->LoadV2State("car3_1")) << unreadable;
        EXPECT_FALSE(info->hasV2State);
    }
    Prefs::SetText("v2_state_car3_1", "0.2;0.1;0;0;0;0;1;24000");
    Prefs::SetText("v2_state_car3_2", "0.2;0.1;0;0;0;0;1.0;24000;1,1,1,1,1,1,1;0,0,0,0,0,0,0,0");
    ASSERT_TRUE(info->LoadV2State("car3_1"));
    EXPECT_TRUE(info->v2IsWreck);
    const Economy::PartsV2 body = info->v2State.body;
    EXPECT_NEAR(body.Mean(), 0.2, 1e-9);
    ASSERT_TRUE(info->LoadV2State("car3_2"));
    EXPECT_FALSE(info->v2IsWreck);
    EXPECT_NE(info->v2State.body, body);
    EXPECT_NEAR(info->v2State.coat.Mean(), 0.1, 1e-9);
    info->LoadV2State("car3_1");
    EXPECT_EQ(info->v2State.body, body);
}

TEST(CarLife, PaysForWorkWhenItIsDone)
{
    Play play("TestGround", {{"EconomyVariant", "v2"}});
    SceneObject* car = SceneObject::Create("Car");
    CarInfoRandomizer* info = car->Add<CarInfoRandomizer>();
    info->QueueV2JobReward(5, {"v2c_repairs"});
    EXPECT_EQ(Prefs::GetInt("Experience"), 5) << "at once for a car that isn't the player's";

    car->Add<CarCustomization>()->CarPrefId = "car3_1";
    info->QueueV2JobReward(40, {"v2c_paints"});
    EXPECT_EQ(Prefs::GetInt("Experience"), 5);
    info->QueueV2JobReward(50, {"v2c_repairs", "v2c_wrecks"});
    EXPECT_EQ(Prefs::GetInt("Experience"), 45);
    EXPECT_EQ(Prefs::GetInt("v2c_paints"), 1);
    EXPECT_EQ(Prefs::GetText("v2_jobreward_car3_1"), "50|v2c_repairs|v2c_wrecks");

    const Ref<AdvancedGameManager> wallet = AdvancedGameManager::Instance;
    AdvancedGameManager::Instance = nullptr;
    info->GrantV2JobReward();
    EXPECT_TRUE(Prefs::Has("v2_jobreward_car3_1"));
    AdvancedGameManager::Instance = wallet;
    info->GrantV2JobReward();
    EXPECT_EQ(Prefs::GetInt("Experience"), 95);
    EXPECT_EQ(Prefs::GetInt("v2c_wrecks"), 1);
    EXPECT_FALSE(Prefs::Has("v2_jobreward_car3_1"));
}
