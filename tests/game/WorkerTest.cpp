// Hired workers: what they cost, what they do by day, and when they wait. Services that close at night.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "market/LaptopManager.h"
#include "meta/NightServicesV2.h"
#include "meta/WorkersV2.h"
#include "packages/store/StoreCheckout.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "services/CarPaintTrigger.h"
#include "services/LiftStationSpot.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/OwnedCars.h"
#include "store/PurchasesV2.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;
using WorkersV2::Worker;

namespace {

constexpr int32_t Asked = 9000;

// An office with one car, which has its price.
class Office {
public:
    explicit Office(const Play::Save& more = {}) : play("Gameplay", WithCar(more))
    {
        CarLoader::LoadSync("car3_1");
        play.RunFor(2);
    }

    void WaitForNight()
    {
        DayNightManager::Instance->time = DayNightManager::Instance->sunSetHour * 3600;
        play.RunFor(1.5f);
    }

    static CarInfoRandomizer* Car()
    {
        const auto cars = ShowroomParkingSpots::instance->GetOwnedCars();
        return cars.empty() ? nullptr : cars[0]->Get<CarInfoRandomizer>().Get();
    }
    static bool IsOpen() { return ShowroomParkingSpots::instance->DealershipOpen; }

    Play play;
    GameCanvas& hud = *GameCanvas::Instance;

private:
    static Play::Save WithCar(const Play::Save& more)
    {
        Play::Save save = Experienced(
            "v2", {{"PlayerLevel", 12},
                   {"Experience", 6000},
                   {"LastLevelPopupShown", 200},
                   {"AuctionUnlocked", 1},
                   {"Gems", 250},
                   {"Day", 5},
                   {"DayTime", 36000.0f},
                   {"EconomySaveId", "0123456789abcdef0123456789abcdef"},
                   {"DealershipUpgradeLevel", 1},
                   {"MyGarageCars", "car3_1,"},
                   {"GarageCarIdCounter", 1},
                   {"carSalePrice_car3_1", Asked},
                   {"v2_state_car3_1", CarState{.dirt = 0.9, .minute = 7800, .highestPrice = 20000}}});
        save.insert(save.end(), more.begin(), more.end());
        return save;
    }
};

}

TEST(Workers, AreHiredOnTheLaptopForADayOrForGood)
{
    Office office({{"TowingCarPurchased", 1}, // the rest is damaged
                   {"v2_driver_ready", "1e300"},
                   {"v2_worker_Driver_until", "1e300"}});
    EXPECT_FALSE(WorkersV2::Hired(Worker::Driver));
    office.hud.LaptopPopup.SetActive(true);
    office.play.RunFor(2);
    ASSERT_TRUE(office.play.Press("ShowWorkersV2"));
    const auto press = [&](Worker worker, const char* button) {
        office.play.RunFor(0.5f);
        office.play.Click(*LaptopManager::Current->listRows->Child(size_t(worker))->FindPath(button));
        office.play.RunFor(0.5f);
    };
    press(Worker::Driver, "Buttons/OnSaleBtn");
    press(Worker::Driver, "Buttons/OnSaleBtn");
    EXPECT_EQ(Prefs::GetInt("Gems"), 100) << "he is there already";
    EXPECT_NEAR(WorkersV2::HoursLeft(Worker::Driver), 17, 0.2);
    ASSERT_TRUE(WorkersV2::DriverReady());
    WorkersV2::UseDriver();
    EXPECT_FALSE(WorkersV2::DriverReady());
    EXPECT_NEAR(WorkersV2::DriverRestHoursLeft(), 4, 0.1);

    press(Worker::Washer, "Buttons/TeleportBtn");
    Find::First<StoreCheckout>()->Close(int32_t(StoreCheckout::Answer::Cancel));
    EXPECT_FALSE(WorkersV2::Hired(Worker::Washer));
    press(Worker::Washer, "Buttons/TeleportBtn");
    Find::First<StoreCheckout>()->Close(int32_t(StoreCheckout::Answer::Buy));
    office.play.RunFor(0.1f);
    EXPECT_TRUE(WorkersV2::Permanent(Worker::Washer));
    EXPECT_FALSE(LaptopManager::Current->listRows->Child(1)->FindPath("Buttons/TeleportBtn")->IsActive());
    EXPECT_EQ(Prefs::GetInt("Gems"), 100);

    office.WaitForNight();
    DayNightManager::Instance->Sleep();
    EXPECT_FALSE(WorkersV2::Hired(Worker::Driver));
    EXPECT_TRUE(WorkersV2::Hired(Worker::Washer));

    Prefs::Delete("v2_worker_Washer_perm"); // he begins anew, and the store knows what he has
    PurchasesV2::Buy(PurchasesV2::Washer, "laptop_workers");
    office.play.RunFor(0.2f);
    EXPECT_TRUE(WorkersV2::Permanent(Worker::Washer));
}

TEST(Workers, AreThereFromTheMomentTheyAreHired)
{
    Office office;
    for (int32_t i = 0; i < 200; ++i) { // the clock stands while he sits at the laptop
        office.play.RunFor(0.02f);
        DayNightManager::Instance->time = 36'000 + 7.3f * float(i);
        Prefs::Delete("v2_worker_Washer_until");
        Prefs::SetInt("Gems", 250);
        ASSERT_TRUE(WorkersV2::HireForADay(Worker::Washer));
        ASSERT_TRUE(WorkersV2::Hired(Worker::Washer)) << "at " << DayNightManager::Instance->time;
    }
}

TEST(Workers, HaveAFigureAndAPlaceInTheStore)
{
    Office office;
    PurchasesV2::Ensure();
    for (const WorkersV2::WorkerKind& kind : WorkersV2::WorkerKind::All()) {
        SCOPED_TRACE(kind.name);
        EXPECT_TRUE(Content::Template("EconomyV2/WorkerNpcs")->FindPath(kind.name));
        EXPECT_TRUE(PurchasesV2::Available(kind.product));
    }
}

TEST(Workers, WashAndSellWhatIsForSale)
{
    Office office({{"v2_worker_Seller_perm", 1}, {"v2_worker_Washer_until", "8700"}});
    EXPECT_TRUE(Office::IsOpen());
    ASSERT_TRUE(Office::Car()->isOnSale);
    office.hud.CurrentSelectedCar = &Office::Car()->Object();
    office.hud.Show_Panel_CarOptions();
    EXPECT_GT(Office::Car()->v2State.dirt, 0.8);
    office.play.RunFor(25);
    ASSERT_TRUE(Office::Car()) << "the player is looking at it";
    EXPECT_LT(Office::Car()->v2State.dirt, 0.1);
    const int32_t money = Prefs::GetInt("Money");
    Office::Car()->HasBuyer = true;
    office.hud.Hide_Panel_CarOptions();
    office.play.RunFor(1.5f);
    ASSERT_TRUE(Office::Car()) << "a client is looking at it";
    Office::Car()->HasBuyer = false;
    office.play.RunFor(1.5f);
    EXPECT_TRUE(OwnedCars::Ids().empty()) << "the next client may be on the way already";
    EXPECT_GE(Prefs::GetInt("Money"), money + Asked);
    EXPECT_LE(Prefs::GetInt("Money"), money + Asked * 1.1);

    ShowroomParkingSpots::instance->DealershipOpen = false;
    office.play.RunFor(2);
    EXPECT_FALSE(Office::IsOpen()) << "whoever closes it wants it closed";
    office.WaitForNight();
    DayNightManager::Instance->Sleep();
    office.play.RunFor(2);
    EXPECT_TRUE(Office::IsOpen());
}

TEST(NightServices, CloseWhereNobodySeesItAndOpenInTheMorning)
{
    Office office;
    const auto closedLifts = [] {
        return std::ranges::count_if(LiftStationSpot::all, [](const auto& lift) { return lift->isClosed; });
    };
    LiftStationSpot::instance->currentCar = &Office::Car()->Object();
    const CarPaintTrigger& paint = *CarPaintTrigger::instance;
    const Collider& painter = *paint.CarPainter->Get<Collider>();
    const Vec3 place = paint.Object().Position();
    HeroPlayerScript::Instance->StandAt(place + Vec3(0, 0, -12), 0);
    office.WaitForNight();
    ASSERT_TRUE(NightServicesV2::Closed());
    EXPECT_FALSE(paint.isClosed) << "the player is there";
    EXPECT_FALSE(LiftStationSpot::instance->isClosed) << "it has a car";
    EXPECT_EQ(closedLifts(), LiftStationSpot::all.size() - 1);

    HeroPlayerScript::Instance->StandAt(place + Vec3(0, 0, -60), 0);
    office.play.RunFor(1.5f);
    EXPECT_TRUE(paint.isClosed);
    EXPECT_FALSE(painter.IsEnabled());

    DayNightManager::Instance->Sleep();
    office.play.RunFor(1.5f);
    EXPECT_FALSE(paint.isClosed);
    EXPECT_TRUE(painter.IsEnabled());
    EXPECT_EQ(closedLifts(), 0);
}

TEST(NightServices, TakeNoMoneyFromWhoeverThinksUntilTheyShut)
{
    Office office;
    Prefs::SetInt("Gems", 500);
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentSelectedCar = &Office::Car()->Object();
    hud.Show_Panel_TeleportToRepair();
    office.WaitForNight();
    const Vec3 place = Office::Car()->Object().Position();
    const int32_t coins = Prefs::GetInt("Money");
    ASSERT_TRUE(hud.CurrentSelectedCar);
    Play::Call(hud, "checkToTeleportToRepair");
    office.play.RunFor(1);
    EXPECT_EQ(Prefs::GetInt("Gems"), 500);
    EXPECT_EQ(Prefs::GetInt("Money"), coins);
    EXPECT_LT(glm::distance(Office::Car()->Object().Position(), place), 1);
}
