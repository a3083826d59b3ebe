// What all places share where cars are served: who stands there, the job that holds him, and the progress
// bar.
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "player/FPSHandRotator.h"
#include "services/AutomaticCarWashController.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/CarDetailingTrigger.h"
#include "services/CarWashSpot.h"
#include "services/GarageSpot.h"
#include "services/LiftStationSpot.h"
#include "services/MechanicController.h"
#include "services/PressureWasher.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "town/InsideAutomaticWasherCollider.h"
#include "town/JunkyardSpot.h"
#include "trading/CarTrade.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>

using namespace Hearthforge;

namespace {

Play::Save With(const char* economy)
{
    return Experienced(
        economy, {{"RepairUnlocked", 1},
                  {"MyGarageCars", "car3_1,car5_2,"},
                  {"carRepairvalue_car3_1", 6},
                  {"carCleanvalue_car3_1", 8},
                  {"carFuelvalue_car3_1", 40},
                  {"carCleanvalue_car5_2", 8},
                  {"v2_state_car3_1", CarState{.damage = 0.5, .paint = 0.3, .fuel = 0.6, .dirt = 0.8}},
                  {"v2_state_car5_2", CarState{.damage = 0.1, .paint = 0.3, .fuel = 0.6, .dirt = 0.8}}});
}

SceneObject& Car(size_t number = 0)
{
    return *ShowroomParkingSpots::instance->GetOwnedCars().at(number);
}

CarInfoRandomizer& Info(size_t number = 0)
{
    return *Car(number).Get<CarInfoRandomizer>();
}

class Bays : public testing::TestWithParam<const char*> {
protected:
    Play play{"Gameplay", With(GetParam())};
    GameCanvas& hud = *GameCanvas::Instance;

    void SetUp() override { play.RunFor(1); }

    AutomaticCarWashController& StartWash(size_t number = 0)
    {
        AutomaticCarWashTrigger& bay = *AutomaticCarWashTrigger::instance;
        bay.currentCar = &Car(number);
        Play::Call(hud, "BuyAutomaticCarWashing");
        return *bay.CarAutomaticWashTechnician->Get<AutomaticCarWashController>();
    }
};

// A bay that nothing else is known of.
class OpenBay final : public ServiceBay {
    MEMBERS_BY_NAME

public:
    int came = 0, left = 0;

protected:
    bool IsOpen() const override { return true; }
    void OnCarCame(CarInfoRandomizer&) override { ++came; }
    void OnCarLeft(CarInfoRandomizer&) override { ++left; }
};

}

KIND(OpenBay, Hearthforge::ServiceBay) {}

TEST_P(Bays, KeepTheFirstCarUntilItLeaves)
{
    SceneObject* place = SceneObject::Create("bay");
    place->SetPosition({0, 200, 0});
    place->Add<BoxCollider>()->isTrigger = true;
    place->Get<BoxCollider>()->size = Vec3(6);
    place->Get<BoxCollider>()->Refresh();
    OpenBay& bay = *place->Add<OpenBay>();
    const auto move = [&](size_t number, const Vec3& to) {
        Car(number).SetPositionAndRotation(to, Quat(1, 0, 0, 0));
        play.RunFor(0.1f);
    };
    move(0, {0, 200, 0});
    move(1, {0, 201.5f, 0});
    EXPECT_EQ(bay.currentCar, &Car(0));
    move(1, {50, 200, 0});
    EXPECT_EQ(bay.currentCar, &Car(0));
    move(0, {0, 200, 5.12f}); // only its trigger is inside
    EXPECT_TRUE(bay.IsFree());
    EXPECT_EQ(bay.came, 1);
    EXPECT_EQ(bay.left, 1);

    move(0, {0, 200, 0});
    move(1, {0, 201.5f, 0});
    move(0, {50, 200, 0});
    EXPECT_EQ(bay.currentCar, &Car(1)) << "its turn has come";

    const Ref<SceneObject> third = CarTrade::BuyNew(0, [](CarInfoRandomizer&) {}, {.source = "test"});
    move(0, {0, 200, 0});
    third->SetPosition({0, 198.5f, 0});
    play.RunFor(0.1f);
    third->Destroy();
    bay.currentCar->SetPosition({50, 200, 0});
    play.RunFor(0.1f);
    EXPECT_EQ(bay.currentCar, &Car(0)) << "the one behind it has gone";
}

TEST_P(Bays, FinishAJobOnce)
{
    AutomaticCarWashController& wash = StartWash();
    EXPECT_STREQ(ServiceBay::Holding(&Car()), "carAutomaticWash");
    const float length = wash.JobTotal();
    play.RunFor(2);
    EXPECT_NEAR(wash.JobRemaining, length - 2, 0.1f);
    EXPECT_EQ(hud.ProgressText->Text(), "Automatic Wash..");
    EXPECT_TRUE(hud.progressUI->IsActive() && hud.AutomaticWashInstantButtons->IsActive());

    const int32_t gems = Prefs::GetInt("Gems");
    Play::Call(hud, "BuyInstantAutomaticWash");
    const int32_t left = Prefs::GetInt("Gems"), experience = Prefs::GetInt("Experience");
    EXPECT_LT(left, gems);
    EXPECT_TRUE(Info().fullycarclean);
    EXPECT_FALSE(ServiceBay::Holding(&Car()));
    EXPECT_FALSE(hud.progressUI->IsActive() || hud.AutomaticWashInstantButtons->IsActive());

    play.RunFor(0.2f);
    Play::Call(hud, "BuyInstantAutomaticWash");
    Play::Call(hud, "userEarnedRewardCallbackInstantAutomaticWash"); // its advert ended late
    wash.ForceGoHome();
    play.RunFor(0.2f);
    EXPECT_EQ(Prefs::GetInt("Gems"), left);
    EXPECT_EQ(Prefs::GetInt("Experience"), experience);
}

TEST_P(Bays, LetNobodyTakeAwayACarThatIsWorkedOn)
{
    ShowroomParkingSpots::instance->DealershipOpen = true;
    AutomaticCarWashController& wash = StartWash();
    const Vec3 place = Car().Position();
    const std::string id = GameCanvas::TelemetryCarKey(&Car());
    struct Deed {
        const char* name;
        std::function<void()> attempt;
        std::function<bool()> isDone;
    };
    const Deed deeds[] = {
        {"entering", [&] { hud.EnterCar(); }, [&] { return Info().isInCar; }},
        {"listing", [&] { hud.Show_Panel_PutOnSale(); }, [&] { return hud.PanelPutOnSale->IsActive(); }},
        {"moving", [&] { Play::Call(hud, "checkToTeleportToRefuel"); },
         [&] { return glm::distance(Car().Position(), place) > 5; }},
        {"towing", [&] { Play::Call(hud, "PayTowCar"); },
         [&] { return Prefs::GetInt("TaskCarTowing") == 1; }},
        {"selling", [&] { CarTrade::Sell(Car(), {.price = 5000}); }, [&] { return !OwnedCars::Has(id); }},
        {"scrapping", [&] { CarTrade::Scrap(Car()); }, [&] { return OwnedCars::Ids().empty(); }},
    };
    const int32_t money = Prefs::GetInt("Money"), gems = Prefs::GetInt("Gems");
    for (const Deed& deed : deeds) {
        hud.CurrentSelectedCar = &Car();
        deed.attempt();
        play.RunFor(0.1f);
        EXPECT_FALSE(deed.isDone()) << deed.name;
    }
    EXPECT_EQ(Prefs::GetInt("Money"), money);
    EXPECT_EQ(Prefs::GetInt("Gems"), gems);

    wash.ForceGoHome();
    for (const Deed& deed : deeds) {
        hud.CurrentSelectedCar = &Car();
        deed.attempt();
        play.RunFor(0.1f);
        EXPECT_TRUE(deed.isDone()) << deed.name;
        hud.ExitCar();
        hud.Hide_Panel_PutOnSale();
    }
}

// The car that was paid for is served and freed, whatever stands in the bay by then.
TEST_P(Bays, RememberWhoseJobItIs)
{
    AutomaticCarWashController& wash = StartWash();
    AutomaticCarWashTrigger::instance->currentCar = &Car(1);
    wash.JobRemaining = 0.1f;
    play.RunFor(0.5f);
    EXPECT_TRUE(Info(0).fullycarclean);
    EXPECT_FALSE(Info(1).fullycarclean);
    EXPECT_FALSE(ServiceBay::Holding(&Car(0)));
}

TEST_P(Bays, FreeARepairedCarOnlyWhenItsLiftIsDown)
{
    LiftStationSpot& lift = *LiftStationSpot::instance;
    lift.currentCar = &Car();
    hud.showPanelCarRepair();
    Play::Call(hud, "PayRepairCar");
    play.RunFor(9); // until the mechanic is under it
    lift.Mechanic()->JobRemaining = 0.1f;
    play.RunFor(4);
    EXPECT_STREQ(ServiceBay::Holding(&Car()), "carUnderRepair");
    play.RunFor(2);
    EXPECT_FALSE(ServiceBay::Holding(&Car()));
}

TEST_P(Bays, ShowAJobToWhoeverIsInside)
{
    AutomaticCarWashController& wash = StartWash();
    wash.washingSeconds = wash.JobRemaining = 60;
    const Vec3 inside = Find::First<InsideAutomaticWasherCollider>()->Object().Position();
    const auto isShownAt = [&](const Vec3& place) {
        hud.HeroPlayer->SetPosition(place);
        play.RunFor(0.5f);
        return hud.progressUI->IsActive() && hud.AutomaticWashInstantButtons->IsActive();
    };
    EXPECT_TRUE(isShownAt(inside));
    EXPECT_FALSE(isShownAt(inside + Vec3(60, 0, 0)));
    EXPECT_TRUE(isShownAt(inside));
    hud.SuspendPlay("Map", HudBehind::All);
    play.RunFor(0.1f);
    EXPECT_FALSE(isShownAt(inside + Vec3(60, 0, 0))) << "a bus took him away";
    hud.ResumePlay("Map");
    EXPECT_TRUE(isShownAt(inside));
    play.RunFor(27.7f);
    EXPECT_EQ(hud.TimeText->Text(), "Remaining Time: 00:30") << "its time ran on";
}

TEST_P(Bays, MoveATowTruckOutOfTheWay)
{
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    truck.SetPosition(Find::First<InsideAutomaticWasherCollider>()->Object().Position());
    play.RunFor(0.1f);
    StartWash();
    const Vec3 aside = AutomaticCarWashTrigger::instance->CarExitSpot->Position() + Vec3(5.5f, 0, 0);
    EXPECT_LT(glm::distance(truck.Position(), aside), 0.8f);
    play.RunFor(0.5f);
    EXPECT_FALSE(AutomaticCarWashTrigger::instance->TowingCar) << "it has left";
}

TEST_P(Bays, SetATunedCarOutsideInTime)
{
    GarageSpot& garage = *GarageSpot::instance;
    garage.currentCar = &Car();
    hud.Show_Panel_GarageTuning();
    Info().TuningsCount = 1;
    Play::Call(hud, "Hide_Panel_GarageTuning");
    play.RunFor(28);
    EXPECT_EQ(hud.ProgressText->Text(), "Car Tuning..");
    EXPECT_STREQ(ServiceBay::Holding(&Car()), "carUnderTuning");
    play.RunFor(3);
    EXPECT_FALSE(ServiceBay::Holding(&Car()));
    EXPECT_TRUE(garage.IsFree());
    EXPECT_LT(glm::distance(Car().Position(), garage.CarExitSpot->Position()), 2);
}

TEST_P(Bays, LeaveTheBarToTheRentedTruckWhileItIsDriven)
{
    StartWash();
    hud.RentJunkyardTowingCar();
    play.RunFor(1);
    EXPECT_EQ(hud.ProgressText->Text(), "Tow Truck Time Left..");
    EXPECT_TRUE(hud.progressUI->IsActive());
    EXPECT_FALSE(hud.AutomaticWashInstantButtons->IsActive());
    hud.ExitCar();
    play.RunFor(0.1f);
    EXPECT_FALSE(hud.progressUI->IsActive());
}

// A tool at work borrows the bar from a job, which goes on.
TEST_P(Bays, ShareTheProgressBar)
{
    AutomaticCarWashController& wash = StartWash(1);
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::PressureWasher);
    PressureWasher& washer = *FPSHandRotator::Instance->PressureWasher->Get<PressureWasher>();
    const auto hit = [&](SceneObject& car) {
        car.SetPosition(washer.Object().Position() + Vec3(0, -1, 0) + 3.0f * washer.Object().Forward());
        play.LookAt(car.Position());
        play.RunFor(4.3f);
    };
    hit(Car());
    EXPECT_TRUE(washer.pumpInside);
    EXPECT_EQ(hud.ProgressText->Text(), "Car Washing..");
    EXPECT_EQ(hud.TimeText->Text(), "Remaining Time: 00:11");
    EXPECT_TRUE(wash.stopShowingCountdown);

    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Free);
    play.RunFor(0.1f);
    EXPECT_FALSE(washer.pumpInside);
    EXPECT_EQ(hud.ProgressText->Text(), "Automatic Wash..");

    FPSHandRotator::Instance->Switch_Hand(Hand_Type::PressureWasher);
    play.RunFor(11);
    EXPECT_TRUE(Info().fullycarclean) << "it goes on where it stopped";
    play.RunFor(1);
    EXPECT_FALSE(washer.pumpInside);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, Bays, testing::Values("v1", "v2"));

TEST(PaidWork, OutlivesARestart)
{
    for (const char* economy : {"v1", "v2"}) {
        std::string folder = std::filesystem::temp_directory_path() / "bays-XXXXXX";
        ASSERT_TRUE(mkdtemp(folder.data()));
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("Gameplay", With(economy), false, folder);
            play.RunFor(1);
            GameCanvas& hud = *GameCanvas::Instance;
            AutomaticCarWashTrigger::instance->currentCar = &Car(0);
            Play::Call(hud, "BuyAutomaticCarWashing");
            CarWashSpot::instance->currentCar = CarDetailingTrigger::instance->currentCar = &Car(1);
            play.RunFor(0.1f);
            Play::Call(hud, "BuyCarWashing");
            play.RunFor(0.1f);
            Play::Call(hud, "PayCarDetailing");
            play.RunFor(0.1f);
            EXPECT_FALSE(Info(0).fullycarclean);
            EXPECT_STREQ(ServiceBay::Holding(&Car(1)), "carUnderDetailing");
        }));
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("Gameplay", {}, false, folder);
            play.RunFor(1);
            EXPECT_TRUE(Info(0).fullycarclean) << economy;
            EXPECT_TRUE(Info(1).hasPaidForCarCleaning && Info(1).isUnderDetailing) << economy;
            EXPECT_FALSE(ServiceBay::Holding(&Car(0)) || ServiceBay::Holding(&Car(1)))
                << "he can drive it back to the polisher";
            Info(1).SaveCarClean();
            Info(1).SaveCarPolish();
            play.RunFor(0.1f);
        }));
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("Gameplay", {}, false, folder);
            play.RunFor(1);
            EXPECT_FALSE(Info(1).hasPaidForCarCleaning || Info(1).isUnderDetailing) << economy;
        }));
        std::filesystem::remove_all(folder);
    }
}
