// A purchase, a sale and each service, once for every step at which they can fail: the save, the car and the
// yard then hold all of it or nothing.
#include "economy/CarCatalogV2.h"
#include "economy/MarketCarV2.h"
#include "engine/content/Content.h"
#include "engine/core/Allocations.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/AllOrNothing.h"
#include "hud/GameCanvas.h"
#include "meta/CarBonusPrefab.h"
#include "meta/SkillsV2.h"
#include "meta/TaskPrefab.h"
#include "play/CarState.h"
#include "play/Play.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarWashSpot.h"
#include "services/GasStationSpot.h"
#include "services/LiftStationSpot.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/SaleV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "state/cars/OwnedCarsV2.h"
#include "trading/BuyerChatControl.h"
#include "trading/BuyerPanelStatsChat.h"
#include "trading/CarTrade.h"
#include "trading/PanelStatsChat.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <array>
#include <functional>

using namespace Hearthforge;

namespace {

// The 3 matches the CarId that MakeCar sets, the 1 the GarageCarIdCounter in the save below.
const std::string Id = "car3_1";

// Each test hands its work to FailAtEachStep, which runs it once undisturbed to learn the finished
// state, then again and again with a later allocation refused each time. Everything turns save,
// car and yard into one text, so that a run can be compared with the states before and after.
// MakeCar replaces the car for each run, so work must reach it through `car` and `info` and not
// keep a pointer from an earlier run.
class FailedStep : public testing::Test {
protected:
    // The car is half worn in every respect, which leaves each service something to change. Minute
    // 14400 is ten days of 1440 minutes, in step with Day.
    Play play{"TestGround",
              {{"EconomyVariant", "v2"},
               {"Money", 1000},
               {"Day", 10},
               {"MyGarageCars", Id + ","},
               {"GarageCarIdCounter", 1},
               {"carInitialBuyPrice_" + Id, 4000},
               {"v2_jobreward_" + Id, "40|v2c_paints"},
               {"v2_state_" + Id, CarState{.damage = 0.5,
                                           .paint = 0.5,
                                           .fuel = 0.5,
                                           .dirt = 0.5,
                                           .minute = 14400,
                                           .isWreck = true,
                                           .highestPrice = 24000,
                                           .body = "1,1,1,1,0,0,0,0",
                                           .coat = "1,1,1,1,0,0,0,0"}}}};
    std::array<ParkingSpot*, 2> spots{};
    SceneObject* car = nullptr;
    CarInfoRandomizer* info = nullptr;

    FailedStep()
    {
        SceneObject* yard = SceneObject::Create("Yard");
        yard->SetPosition({100, 0, 100});
        // The yard stays inactive until the spots have their ids and the showroom its list, so
        // that nothing in it starts half set up.
        yard->SetActive(false);
        ShowroomParkingSpots* showroom = yard->Add<ShowroomParkingSpots>();
        for (size_t i = 0; i < spots.size(); ++i) {
            SceneObject* place = Content::Template("places/parking_spot")->Instantiate(yard);
            place->SetLocalPosition({5 * float(i), 0, 0});
            spots[i] = place->Get<ParkingSpot>();
            spots[i]->ParkingId = int32_t(i);
            showroom->ParkingSpots.push_back(place);
        }
        yard->SetActive(true);
        showroom->RefreshUnlocks();
        // Set after RefreshUnlocks, so that 6 stands whatever that call worked out.
        showroom->UnlockedParkingNbr = 6;
    }

    // The only one in the world: it is for sale, on the first spot.
    void MakeCar()
    {
        // Cars left from the run before, or made by its work, would otherwise be counted in
        // Everything.
        for (const CarCustomization* other : Find::All<CarCustomization>())
            other->Object().Destroy();
        car = SceneObject::Create("Car");
        spots[0]->currentCar = car;
        ShowroomParkingSpots::instance->UpForSaleCars = {car};
        CarCustomization* custom = car->Add<CarCustomization>();
        custom->CarId = 3;
        info = car->Add<CarInfoRandomizer>();
        // The id is passed in directly, as CarPrefId is still unset here. It is set before
        // RefreshV2Value.
        info->LoadV2State(Id);
        custom->CarPrefId = Id;
        info->RefreshV2Value();
    }

    // All that such work writes, and how the car is.
    std::string Everything() const
    {
        // A key missing from this text can be left half written without any test noticing, so
        // whatever new key the work writes belongs here too.
        std::string all = Prefs::GetText("MyGarageCars");
        for (const char* key : {"Money",
                                "Experience",
                                "GarageCarIdCounter",
                                "CarsSold",
                                "CarsSoldToday",
                                "CarsTotalPriceToday",
                                "v2c_paints",
                                "v2c_repairs",
                                "v2c_wrecks",
                                "v2c_rust",
                                "v2c_washes",
                                "v2c_refuels",
                                "v2c_sold_3",
                                "v2c_spent",
                                "Gems",
                                "v2_vouchers_wash",
                                "v2_vouchers_paint",
                                "TaskRepair",
                                "TaskCarRefuel",
                                "TaskCarWash",
                                "TaskRepair_finished",
                                "v2event_0_1_finished",
                                "v2skill_reward_0",
                                "CarBonusClaimed3"})
            all += fmt::format(" {}", Prefs::GetInt(key));
        // The second id is for a car bought during the work: with the counter at 1, the next one
        // is car3_2.
        for (const std::string& id : {Id, std::string("car3_2")})
            for (const AnyCarKey* key : CarKeys::All()) {
                // Each key is read both as a number and as text, so its type need not be known
                // here.
                const std::string name = fmt::format("{}{}{}", key->prefix, id, key->ending);
                all += fmt::format(" {}{}", Prefs::GetInt(name), Prefs::GetText(name));
            }
        all += fmt::format(" {} {} {} {} ", spots[0]->IsOccupied(), spots[1]->IsOccupied(),
                           ShowroomParkingSpots::TelemetryCarsOnSale(), Find::All<CarCustomization>().size());
        // The car's fields in memory are compared as well as the save, since a failure could undo
        // one and leave the other changed.
        return all + info->V2StateText() +
               fmt::format(" {} {} {} {} {}", info->damage, info->dirty, info->paintAndRust, info->carFuel,
                           info->rustEnable);
    }

    // Every step needs memory, so each can be made to fail by refusing it.
    void FailAtEachStep(const std::function<void()>& work, bool isFromStart = true)
    {
        std::string after;
        // The bound only keeps work that never gets through from looping for ever; reaching it
        // fails the test below.
        for (step = 0; step < 10'000; ++step) { // none fails at first
            Clock::BeginFrame(0);               // in each the till sells once
            MakeCar();
            const std::string before = Everything();
            // It opens after `before` is read and closes at the end of each pass, so `now` below
            // still sees what the work wrote.
            AllOrNothing attempt; // so that the next one finds the same save
            if (isFromStart)
                StartToFail();
            bool isDone = true;
            try {
                work();
            } catch (const std::exception&) {
                isDone = false;
            }
            // Refusing ends before anything else is done, as Everything itself needs memory to
            // build its text.
            RefuseAllocation(0);
            // If the count stood at 500 and step is 3, allocation 503 is refused. Work that makes
            // only two ends at 502, never met the refusal, and no later step could meet it either.
            const bool wasLast = step > 0 && AllocationCount() < refused;
            const std::string now = Everything();
            if (step == 0) {
                after = now;
                // Were both states the same, every later comparison would pass without proving
                // anything.
                ASSERT_NE(after, before) << "nothing is done";
            }
            // Work that returns normally must have done all of it, even if it caught a failure
            // inside. Work that threw may have left all as it was, or have finished before the
            // throw; any state between fails here.
            if (isDone || now != before)
                ASSERT_EQ(now, after) << "at step " << step;
            if (wasLast)
                return;
        }
        FAIL() << "it has no end";
    }

    // Counts `step` allocations on from this moment, so the work may call it late to leave its
    // beginning undisturbed. At step 0 it passes zero, which refuses nothing.
    void StartToFail()
    {
        refused = step > 0 ? AllocationCount() + step : 0;
        RefuseAllocation(refused);
    }

private:
    // `refused` is a position in the running allocation count, not a number of steps, and zero
    // when none is refused.
    size_t step = 0, refused = 0;
};

}

TEST_F(FailedStep, OfAService)
{
    // Each call begins again at step 0 with a new car and the save put back, so the four services
    // don't build on one another.
    FailAtEachStep([this] { info->SaveRepair(); });
    FailAtEachStep([this] { info->SaveCarPaintAndRust(); });
    FailAtEachStep([this] { info->SaveCarClean(); });
    FailAtEachStep([this] { info->SaveCarFuel(); });
}

TEST_F(FailedStep, OfAPayment)
{
    GameCanvas& hud = *GameCanvas::Instance;
    // The cost stays within the 1000 Money of the save; a payment that can't be afforded would
    // change nothing and fail at step 0.
    hud.repairCost = 700;
    Prefs::SetInt("Gems", 100);
    Prefs::SetInt("v2_vouchers_wash", 9);
    LiftStationSpot& lift = *SceneObject::Create("Lift")->Add<LiftStationSpot>();
    GasStationSpot& pump = *SceneObject::Create("Pump")->Add<GasStationSpot>();
    CarWashSpot& wash = *SceneObject::Create("Wash")->Add<CarWashSpot>();
    SceneObject::Create("Automatic wash")->Add<AutomaticCarWashTrigger>();
    // A failed assertion leaves only FailAtEachStep, so the remaining payments are still tried,
    // and the trace tells which one failed.
    for (const char* payment : {"PayRepairCar", "PayFuelCar", "BuyCarWashing", "UseFreeCarWashing",
                                "BuyHungry", "checkToTeleportToAutoCarWash"}) {
        SCOPED_TRACE(payment);
        FailAtEachStep([&] {
            // Set again in each run, because MakeCar has destroyed the car these pointed to
            // before.
            lift.currentCar = pump.currentCar = wash.currentCar = hud.CurrentSelectedCar = car;
            info->hasPaidForFuel = false;
            Play::Call(hud, payment);
            Play::Call(hud, payment); // pressed twice, paid once: the second has nothing to fail at
        });
    }
}

TEST_F(FailedStep, OfAClaim)
{
    SceneObject* hud = &GameCanvas::Instance->Object();
    TaskPrefab& row = *Content::Template("parts/mission")->Instantiate(hud)->Get<TaskPrefab>();
    CarBonusPrefab& bonus = *Content::Template("parts/car_bonus")->Instantiate(hud)->Get<CarBonusPrefab>();
    // These counters are set outside the attempts, so putting the save back doesn't remove them
    // and each run finds its claim earned.
    for (const char* key :
         {"TaskRepair", "v2event_0_1", "carPurchased_3", "v2skill_0_0", "v2skill_1_0", "v2skill_2_0"})
        Prefs::SetInt(key, 1);
    for (const auto& [task, reward] :
         {std::pair("TaskRepair", 5), {"v2event_0_1", 0}}) { // the latter: vouchers
        SCOPED_TRACE(task);
        // A Target1 of 1 is just met by the counter set above.
        row.task = {.TaskName = task, .Target1 = 1, .Target1Reward = reward};
        FailAtEachStep([&row] { row.OnClickGetGem(); });
    }
    // The same 3 as in carPurchased_3 above and in CarBonusClaimed3, which Everything reads.
    bonus.carNbr = 3;
    bonus.rewardValue = 2;
    FailAtEachStep([&bonus] { bonus.GetGem(); });
    FailAtEachStep([] { SkillsV2::ClaimReward(0); });
}

TEST_F(FailedStep, OfASale)
{
    // The lambda reads `car` when it is called, so each run sells the car just made and not the
    // first one.
    FailAtEachStep([this] { SaleV2::Complete(*car, 5000, "seller"); });
    FailAtEachStep([this] { CarTrade::Scrap(*car); });
}

TEST_F(FailedStep, OfAPurchaseFromASeller)
{
    Find::Object("Canvas")->Destroy();
    GameCanvas& hud = *Content::Template("hud")->Instantiate()->Get<GameCanvas>();
    PanelStatsChat& talk = *hud.Panel_CarSeller->GetBelow<PanelStatsChat>(true);
    hud.Panel_CarSeller->SetActive(true);
    FailAtEachStep([&] {
        // MakeCar gives the car an owned id; without it the car is a stranger's, which can be
        // bought. The price of 900 is within the 1000 Money.
        car->Get<CarCustomization>()->CarPrefId.clear();
        info->carNormalPrice = 900;
        hud.CurrentSelectedCar = car;
        // The save was put back after the run before, so the manager's values are brought up to
        // date before the talk uses them.
        AdvancedGameManager::Instance->UpdatePlayerValues();
        talk.ShowStats();
        talk.BuyCar();
    });
}

TEST_F(FailedStep, OfASaleToABuyer)
{
    BuyerPanelStatsChat& talk = *Content::Template("buyer_talk")
                                     ->Instantiate(&GameCanvas::Instance->Object())
                                     ->Get<BuyerPanelStatsChat>();
    // The talk outlives the cars, so its three references are renewed in each run, and the price
    // too in case the last sale changed the deal.
    FailAtEachStep([&] {
        talk.currentCar = car;
        talk.RandomizerInfo = info;
        talk.carcustom = car->Get<CarCustomization>();
        talk.deal.askingPrice = 5000;
        talk.SellCar();
    });
}

TEST_F(FailedStep, OfAPurchaseFromAMarket)
{
    Economy::MarketCarV2 offer{.model = Economy::CarCatalogV2::FindByCarId(EconomyService::Catalog(), 3)};
    const auto buy = [&] {
        // Refusing begins only when Give calls back with the new car, so what it allocates before
        // that is not put to the test.
        OwnedCarsV2::Give(offer, {.source = "laptop", .price = Coins(900)}, nullptr,
                          [this](OwnedCar&) { StartToFail(); });
    };
    // With false, FailAtEachStep leaves StartToFail to the callback; with true, steps before the
    // callback would be refused as well.
    FailAtEachStep(buy, false);
}
