// The repair garage: a car is taken in, rises, is mended while the player watches, and comes down worth more.
#include "engine/anim/Animator.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "hud/QorProgressHudView.h"
#include "play/CarState.h"
#include "play/Experienced.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "services/HeldTool.h"
#include "services/LiftStationSpot.h"
#include "services/MechanicController.h"
#include "services/MechanicsTools.h"
#include "startup/Ads/AdsManager.h"
#include "state/EconomyService.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "state/cars/CarWear.h"
#include "town/InsideGarageCollider.h"
#include "town/JunkyardSpot.h"
#include "trading/BuyerPutOnSale.h"
#include "trading/CarTrade.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

using namespace Hearthforge;

namespace {

Play::Save With(const char* economy)
{
    return Experienced(
        economy, {{"CarsSold", 5},
                  {"Money", 9000000},
                  {"Gems", 5000},
                  {"FreeRepair", 1},
                  {"v2_vouchers_repair", 90},
                  {"MyGarageCars", "car3_1,car5_2,"},
                  {"carRepairvalue_car3_1", 10},
                  {"carRepairvalue_car5_2", 6},
                  {"v2_state_car3_1",
                   CarState{.damage = 0.9, .paint = 0.3, .fuel = 0.2, .dirt = 0.1, .isWreck = true}},
                  {"v2_state_car5_2", CarState{.damage = 0.5, .paint = 0.3, .fuel = 0.2, .dirt = 0.1}}});
}

SceneObject& Car(size_t number = 0)
{
    return *ShowroomParkingSpots::instance->GetOwnedCars().at(number);
}

CarInfoRandomizer& Info(size_t number = 0)
{
    return *Car(number).Get<CarInfoRandomizer>();
}

class Repairs : public testing::TestWithParam<const char*> {
protected:
    Play play{"Gameplay", With(GetParam())};
    GameCanvas& hud = *GameCanvas::Instance;

    void SetUp() override { play.RunFor(1); }

    LiftStationSpot& DriveOnto(size_t number, SceneObject& car)
    {
        LiftStationSpot& lift = *LiftStationSpot::all.at(number);
        CarSafety::SetDown(car, lift.Object());
        play.RunFor(0.1f);
        LiftStationSpot::instance = &lift;
        hud.showPanelCarRepair();
        return lift;
    }

    static void Crash(size_t number)
    {
        CarInfoRandomizer& car = Info(number);
        car.damage = 5;
        car.fullydamagerepair = false;
        car.ApplyV2Job([](Economy::CarStateV2& state) { state.SetDamage(0.5); });
    }
};

}

TEST_P(Repairs, CarryTheCarUpAndDownAgain)
{
    SceneObject& car = Car();
    EXPECT_TRUE(Info().rustEnable);
    const int32_t worth = Info().carRealPriceGold;
    LiftStationSpot& lift = DriveOnto(0, car);
    const Vec3 place = car.Position(), post = lift.CarMechanic->Position();
    Play::Call(hud, "PayRepairCar");
    MechanicController& mechanic = *lift.Mechanic();
    const int32_t worthPaid = Info().carRealPriceGold;
    EXPECT_GT(worthPaid, worth);

    play.RunFor(4);
    EXPECT_NEAR(car.Position().y, place.y + 1.85f, 0.1f);
    EXPECT_EQ(mechanic.JobRemaining, mechanic.JobTotal()) << "he isn't there yet";
    play.RunFor(5);
    EXPECT_LT(glm::distance(mechanic.Object().Position(), mechanic.repairTarget->Position()), 0.1f);
    EXPECT_LT(mechanic.JobRemaining, mechanic.JobTotal());

    const Vec3 heading = car.Forward();
    car.SetRotation(Space::Yaw(40) * car.Rotation()); // passers-by push
    mechanic.JobRemaining = 0.1f;
    play.RunFor(7);
    EXPECT_LT(glm::distance(car.Position(), place), 0.1f);
    EXPECT_GT(glm::dot(car.Forward(), heading), 0.99f) << "or it is stuck between the posts";
    EXPECT_LT(glm::distance(mechanic.Object().Position(), post), 0.1f);
    EXPECT_FALSE(Info().rustEnable || ServiceBay::Holding(&car));
    if (GetParam() == std::string_view("v1"))
        EXPECT_GT(Info().carRealPriceGold, 1.5 * worthPaid) << "nobody takes it for scrap now";
    hud.CurrentSelectedCar = &car;
    hud.EnterCar();
    EXPECT_TRUE(Info().isInCar);
}

TEST_P(Repairs, LetACarDownOnNobody)
{
    SceneObject& car = Car();
    LiftStationSpot& lift = DriveOnto(0, car);
    Play::Call(hud, "PayRepairCar");
    play.RunFor(5);
    const Vec3 below = lift.Object().Position(), beside = below + Vec3(0, 0, 9);
    HeroPlayerScript::Instance->StandAt(below, 0);
    lift.Mechanic()->ForceGoHome();
    const auto waits = [&] {
        play.RunFor(8);
        return car.Position().y > below.y + 2 && ServiceBay::Holding(&car);
    };
    EXPECT_TRUE(waits());
    HeroPlayerScript::Instance->StandAt(beside, 0);
    Car(1).SetPosition(below + Vec3(0, 0.6f, 0));
    EXPECT_TRUE(waits());
    Car(1).SetPosition(beside);
    play.RunFor(5);
    EXPECT_LT(car.Position().y, below.y + 1);
    EXPECT_FALSE(ServiceBay::Holding(&car));
}

TEST_P(Repairs, LetACarDownBesideWhoeverHasComeForIt)
{
    SceneObject& car = Car();
    LiftStationSpot& lift = DriveOnto(0, car);
    const Vec3 place = car.Position();
    Play::Call(hud, "PayRepairCar");
    play.RunFor(5);
    lift.Mechanic()->ForceGoHome();
    for (int i = 0; i < 100 && car.Position().y > place.y + 0.5f; ++i)
        play.RunFor(0.1f);
    ASSERT_GT(car.Position().y, place.y + 0.1f) << "it is still on its way";
    HeroPlayerScript::Instance->StandAt(lift.Object().PointToWorld({1.3f, 0, 0}), 0);
    play.RunFor(6);
    EXPECT_LT(car.Position().y, place.y + 0.1f);
    EXPECT_FALSE(ServiceBay::Holding(&car));
}

TEST_P(Repairs, AreDoneWithToolsInHand)
{
    LiftStationSpot& lift = DriveOnto(0, Car());
    Play::Call(hud, "PayRepairCar");
    SceneObject& man = *lift.CarMechanic;
    const SceneObject& fist = *man.Get<Animator>()->Bone(::BodyPart::RightHand);
    const auto tools = [&] { return man.Get<HeldTool>()->Tool(); };
    play.RunFor(2);
    EXPECT_FALSE(tools());
    EXPECT_TRUE(play.WaitUntil([&] { return tools() && tools()->Get<MechanicsTools>()->IsGrinding(); }, 30));
    play.RunFor(1);
    EXPECT_LT(glm::distance(tools()->Position(), fist.Position()), 0.2f);
    EXPECT_TRUE(tools()->Get<MechanicsTools>()->sparks->IsActive());
    EXPECT_EQ(man.Get<Animator>()->CurrentState(), "Grind");
    lift.Mechanic()->ForceGoHome();
    play.RunFor(1);
    EXPECT_FALSE(tools()->IsActive());
    EXPECT_EQ(man.Get<Animator>()->CurrentState(), "Idle Walk Run Blend");
}

TEST_P(Repairs, ShowOnTheirCardHowFarTheyAre)
{
    LiftStationSpot& lift = DriveOnto(0, Car());
    Play::Call(hud, "PayRepairCar");
    play.RunFor(9);
    MechanicController& mechanic = *lift.Mechanic();
    mechanic.repairSeconds = 120;
    mechanic.JobRemaining = 90.05f;
    play.RunFor(0.1f);
    const QorProgressHudView& card = *hud.CarRepairInstantButtons->Get<QorProgressHudView>();
    EXPECT_EQ(hud.TimeText->Text(), "Remaining Time: 01:30");
    EXPECT_EQ(hud.percentText->Text(), "75%");
    EXPECT_EQ(card.title->Text(), "REPAIR IN PROGRESS");
    EXPECT_EQ(card.remainingTime->Text(), "01:30");
    EXPECT_EQ(card.percentage->Text(), "25%");
    EXPECT_EQ(CanvasGroup::Of(*hud.progressUI).alpha, 0) << "the card stands for it";
    Texts::SetLanguage("German");
    play.RunFor(0.1f);
    EXPECT_EQ(card.remainingTime->Text(), "01:30") << hud.TimeText->Text();

    play.PressKey(Key::G);
    EXPECT_FALSE(mechanic.IsUnderWay() || hud.CarRepairInstantButtons->IsActive());
    EXPECT_EQ(CanvasGroup::Of(*hud.progressUI).alpha, 1);
}

// Each way to pay repairs once, and the next crash is mended as the first was.
TEST_P(Repairs, CanBePaidInManyWays)
{
    AdsManager::Instance().InitAds();
    const auto purse = [] {
        return std::vector<int32_t>{Prefs::GetInt("Money"), Prefs::GetInt("FreeRepair"),
                                    Prefs::GetInt("v2_vouchers_repair")};
    };
    SceneObject& car = Car(1);
    for (const char* way : {"PayRepairCar", "UseFreeRepair", "UnlockRepairRewarded"}) {
        SCOPED_TRACE(way);
        const bool isFree = way == std::string_view("UnlockRepairRewarded");
        Crash(1);
        LiftStationSpot& lift = DriveOnto(0, car);
        const auto before = purse();
        const auto press = [&] {
            Play::Call(hud, way);
            play.RunFor(isFree ? 8 : 0.1f);
            play.Press("Close");
            play.RunFor(2);
        };
        press();
        const auto paid = purse();
        EXPECT_EQ(paid == before, isFree);
        EXPECT_EQ(Info(1).damage, 0);
        EXPECT_TRUE(lift.Mechanic()->IsUnderWay());
        press();
        EXPECT_EQ(purse(), paid) << "once";

        const int32_t gems = Prefs::GetInt("Gems");
        Play::Call(hud, "BuyInstantRepair");
        EXPECT_LT(Prefs::GetInt("Gems"), gems) << "also while he is on his way";
        play.RunFor(6);
        EXPECT_FALSE(ServiceBay::Holding(&car));
    }
}

// As a player does it: he has a wreck moved to a lift, speaks with the mechanic, drives home and sells it.
TEST_P(Repairs, TurnAWreckIntoMoney)
{
    SellerCarSpawn* seller = nullptr;
    for (SellerCarSpawn* each : Find::All<SellerCarSpawn>())
        if (each->isJunkYard)
            seller = each;
    ASSERT_TRUE(seller);
    HeroPlayerScript::Instance->StandAt(seller->Object().Position() + Vec3(0, 0, 14), 0);
    ASSERT_TRUE(play.WaitUntil([&] { return seller->HasCarForSale(); }, 60));
    const Ref<SceneObject> car = seller->car_container;
    const CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
    const int32_t worth = info.carRealPriceGold;
    ASSERT_TRUE(CarTrade::Buy(*car, {.source = "junkyard"}));

    HeroPlayerScript& player = *HeroPlayerScript::Instance;
    const auto use = [&](const SceneObject& thing, float distance = 3.2f) {
        const Vec3 place = thing.Position() + distance * thing.Forward();
        player.StandAt(place, 0);
        play.LookAt(thing.Get<Collider>()->WorldBounds().Center());
        if (!play.WaitUntil(
                [&] { return player.InteractableObject && &player.InteractableObject->Object() == &thing; },
                3))
            return false;
        play.PressKey(Key::E);
        play.RunFor(1);
        return true;
    };
    ASSERT_TRUE(use(*car));
    EXPECT_FALSE(hud.DriveCarBtn->IsActive()) << "it's a wreck";
    EXPECT_FALSE(hud.TeleportToGasBtn->IsActive()) << "it could not leave the pump";
    ASSERT_TRUE(play.Press("Show_Panel_TeleportToRepair"));
    play.RunFor(1);
    ASSERT_TRUE(play.Press("checkToTeleportToRepair"));
    if (EconomyService::IsV2())
        EXPECT_NEAR(std::atof(Prefs::GetText("v2_session_pose").c_str()), player.Object().Position().x, 1)
            << "the game may crash just then, and he paid to be there with his car";
    play.RunFor(1);
    const auto lift = std::ranges::find(LiftStationSpot::all, car, &LiftStationSpot::currentCar);
    ASSERT_NE(lift, LiftStationSpot::all.end());
    ASSERT_TRUE(use(*(*lift)->CarMechanic, 1.6f));
    ASSERT_TRUE(play.Press("PayRepairCar"));
    EXPECT_TRUE(play.WaitUntil([&] { return !ServiceBay::Holding(car.Get()); }, 300));
    EXPECT_GT(info.carRealPriceGold, worth);

    ASSERT_TRUE(use(*car));
    EXPECT_FALSE(hud.TowCarBtn->IsActive() || hud.TeleportToRepairBtn->IsActive());
    ASSERT_TRUE(play.Press("EnterCar"));
    play.RunFor(2);
    const SceneObject& yard = ShowroomParkingSpots::instance->Object();
    car->SetPositionAndRotation(yard.Position() + Vec3(24, 0.7f, -3), Space::Yaw(270));
    play.RunFor(1);
    ASSERT_TRUE(play.Press("ExitCar"));
    play.RunFor(1);
    ShowroomParkingSpots::instance->DealershipOpen = true;
    ASSERT_TRUE(use(*car));
    ASSERT_TRUE(play.Press("Show_Panel_PutOnSale"));
    play.RunFor(1.6f); // he reads the price
    EXPECT_NE(hud.PanelPutOnSale->Get<BuyerPutOnSale>()->WorkPrice->Text(), "0");
    ASSERT_TRUE(play.Press("PutOnSaleCar"));
    EXPECT_TRUE(info.isOnSale);
}

INSTANTIATE_TEST_SUITE_P(InBothEconomies, Repairs, testing::Values("v1", "v2"));

// However he paid, and wherever the mechanic was.
TEST(PaidRepair, IsDoneAfterARestart)
{
    struct Case {
        const char *economy, *way;
        float worked; // seconds until he left the game
    };
    for (const Case& each : {Case{"v1", "PayRepairCar", 10}, Case{"v2", "PayRepairCar", 10},
                             Case{"v1", "UseFreeRepair", 2}, Case{"v2", "UseFreeRepair", 2}}) {
        SCOPED_TRACE(std::string(each.economy) + each.way);
        std::string folder = std::filesystem::temp_directory_path() / "repair-XXXXXX";
        ASSERT_TRUE(mkdtemp(folder.data()));
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play::Save save = With(each.economy);
            save.emplace_back("carTotaled_car3_1", 1); // or it would be scrap until the repair ends
            Play play("Gameplay", save, false, folder);
            play.RunFor(1);
            LiftStationSpot::instance->currentCar = &Car();
            GameCanvas::Instance->showPanelCarRepair();
            Play::Call(*GameCanvas::Instance, each.way);
            play.RunFor(each.worked);
            Car().Get<CarCustomization>()->SavePos();
            Prefs::SetInt("Worth then", Info().carRealPriceGold);
            EXPECT_GT(Car().Get<CarWear>()->Levels().z, 0) << "he hasn't done it yet";
        }));
        EXPECT_TRUE(Play::InOwnProcess([&] {
            Play play("Gameplay", {}, false, folder);
            play.RunFor(1);
            EXPECT_EQ(Info().damage, 0);
            EXPECT_EQ(Car().Get<CarWear>()->Levels().z, 0);
            EXPECT_NEAR(Info().carRealPriceGold, Prefs::GetInt("Worth then"), 50) << "but for some dust";
            EXPECT_FALSE(Info().rustEnable || ServiceBay::Holding(&Car()));
            EXPECT_EQ(Prefs::GetInt("v2c_wrecks"), each.economy == std::string_view("v2"))
                << "it counts once";
            EXPECT_LT(Car().Position().y, 11) << "not in the air";
        }));
        std::filesystem::remove_all(folder);
    }
}

TEST_P(Repairs, MoveATowTruckOutOfTheWay)
{
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    truck.SetPosition(Find::First<InsideGarageCollider>()->Object().Position());
    play.RunFor(0.1f);
    const LiftStationSpot& lift = DriveOnto(1, Car());
    Play::Call(hud, "PayRepairCar");
    EXPECT_LT(glm::distance(truck.Position(), lift.TowTruckSpot->Position()), 1);
}
