// The player pulls a car home with his own truck.
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "packages/vehicle/CarController.h"
#include "play/Driver.h"
#include "play/Experienced.h"
#include "player/HeroPlayerScript.h"
#include "services/LiftStationSpot.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarKeys.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSafety.h"
#include "state/cars/OwnedCar.h"
#include "town/JunkyardSpot.h"
#include "town/RepositionPlayerBtn.h"
#include "town/TowingScript.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "town/WorldMapIconView.h"
#include "town/WorldMapRoute.h"
#include "trading/CarTrade.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

static const Play::Save OwnerOfTruckAndCar{{"CarsSold", 1},           {"PlayerLevel", 6},
                                           {"AuctionUnlocked", 1},    {"GarageTuningUnlocked", 1},
                                           {"TowingCarPurchased", 1}, {"MyGarageCars", "car3_1,"},
                                           {"GarageCarIdCounter", 1}, {"Money", 5000}};

// The player sits in his truck, with his car on its hook.
static SceneObject& HookCar(Play& play, SceneObject& truck)
{
    CarLoader::LoadSync("car3_1");
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    EXPECT_TRUE(play.WaitUntil([&] { return !showroom.GetOwnedCars().empty(); }, 10));
    play.RunFor(1);
    SceneObject& car = *showroom.GetOwnedCars().at(0);
    truck.SetPositionAndRotation({-60, 11, 147}, Space::Yaw(90));
    play.RunFor(1);
    GameCanvas::Instance->EnterJunkyardTowingCar();
    play.RunFor(1);
    car.SetPositionAndRotation(truck.Position() - truck.Forward() * 6.2f, truck.Rotation());
    play.RunFor(1);
    EXPECT_TRUE(play.Press("AttachCarTowing"));
    return car;
}

TEST(TowTruck, CountsOnlyWhatItBringsSomewhere)
{
    Play::Save save = OwnerOfTruckAndCar;
    save.emplace_back("EconomyVariant", "v2"); // which has a mission for it
    Play play("Gameplay", save);
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    const SceneObject& car = HookCar(play, truck);
    GameCanvas::Instance->DetachCarTowing();
    EXPECT_EQ(Deeds::Done(CountersV2::TowTruckRents), 0) << "on and off the hook";
    GameCanvas::Instance->ExitCar();
    GameCanvas::Instance->EnterJunkyardTowingCar();
    play.RunFor(1);
    ASSERT_TRUE(play.Press("AttachCarTowing"));
    truck.Get<CarController>()->overridingInputs = CarInputs{.throttle = 0.6f};
    const Vec3 begun = car.Position();
    EXPECT_TRUE(play.WaitUntil([&] { return glm::distance(begun, car.Position()) > 55; }, 20));
    GameCanvas::Instance->DetachCarTowing();
    EXPECT_EQ(Deeds::Done(CountersV2::TowTruckRents), 1);
}

TEST(TowTruck, PullsACarOfThePlayers)
{
    Play play("Gameplay", OwnerOfTruckAndCar);
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    SceneObject& car = HookCar(play, truck);
    play.RunFor(1.5f);
    GameCanvas::Instance->EnterJunkyardTowingCar(); // as whoever buys or rents it on the way
    play.RunFor(0.5f);
    ASSERT_TRUE(TowingScript::instance->IsTowing());
    truck.Get<CarController>()->overridingInputs = CarInputs{.throttle = 0.6f};
    play.RunFor(5);
    EXPECT_GT(truck.Get<CarController>()->Speed(), 15);
    EXPECT_LT(glm::distance(truck.Position(), car.Position()), 8);
    truck.Get<CarController>()->overridingInputs = CarInputs{.brake = 1};
    play.RunFor(5);
    truck.Get<CarController>()->overridingInputs = CarInputs{};
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("DetachCarTowing"));
    play.RunFor(1);
    EXPECT_FALSE(TowingScript::instance->IsTowing());
    EXPECT_TRUE(car.Get<Body>()->IsKinematic()) << "it doesn't roll away";
    EXPECT_NEAR(OwnedCar("car3_1").Get(CarKeys::PositionX), car.Position().x, 0.1f);

    EXPECT_FALSE(play.Press("AttachCarTowing")) << "he has just let it go";
    GameCanvas::Instance->ExitCar();
    GameCanvas::Instance->EnterJunkyardTowingCar();
    play.RunFor(1);
    EXPECT_TRUE(play.Press("AttachCarTowing"));

    // By bus he arrives at the wheel, without what hung on the hook.
    play.RunFor(2);
    const Vec3 left = car.Position();
    const SceneObject& hall = *Find::Object("AuctionHallMinimap");
    WorldMap::instance->ToggleSize();
    play.RunFor(1);
    hall.Get<WorldMapIcon>()->View->Tap();
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("PayBusStop"));
    play.RunFor(3);
    EXPECT_EQ(&CarController::ActivePlayerCar->Object(), &truck);
    EXPECT_LT(glm::distance(truck.Position(), hall.Position()), 90);
    EXPECT_FALSE(TowingScript::instance->IsTowing());
    EXPECT_LT(glm::distance(car.Position(), left), 1);
}

TEST(TowTruck, IsLedHomeOnceACarHangsOnItsHook)
{
    Play play("Gameplay", OwnerOfTruckAndCar);
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    GameCanvas::Instance->EnterJunkyardTowingCar();
    play.RunFor(2);
    EXPECT_FALSE(WorldMapRoute::instance->HasRoute()) << "he would come home without it";
    HookCar(play, truck);
    play.RunFor(1);
    EXPECT_TRUE(WorldMapRoute::instance->IsLoud());
    GameCanvas::Instance->DetachCarTowing();
    play.RunFor(1);
    EXPECT_FALSE(WorldMapRoute::instance->HasRoute());
}

TEST(TowTruck, IsOfferedHisCarBesideOneForSale)
{
    Play::Save save = OwnerOfTruckAndCar;
    save.insert(save.end(), {{"MyGarageCars", "car3_1,car3_2,"}, {"GarageCarIdCounter", 2}});
    Play play("Gameplay", save);
    CarLoader::LoadSync("car3_1");
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&] { return showroom.GetOwnedCars().size() == 2; }, 10));
    SceneObject &forSale = *showroom.GetOwnedCars()[0], &own = *showroom.GetOwnedCars()[1];
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    truck.SetPositionAndRotation({-60, 11, 147}, Space::Yaw(90));
    GameCanvas::Instance->EnterJunkyardTowingCar();
    play.RunFor(1);
    forSale.Get<CarInfoRandomizer>()->isPurchased = false;
    const Vec3 behind = truck.Position() - truck.Forward() * 6.2f;
    forSale.SetPositionAndRotation(behind + truck.Right() * 1.3f, truck.Rotation());
    play.RunFor(0.5f);
    EXPECT_FALSE(play.Press("AttachCarTowing"));
    own.SetPositionAndRotation(behind - truck.Right() * 1.3f, truck.Rotation());
    play.RunFor(0.5f);
    EXPECT_TRUE(play.Press("AttachCarTowing"));
}

TEST(TowTruck, LetsACarDownOntoItsWheelsInABend)
{
    Play play("Gameplay", OwnerOfTruckAndCar);
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    SceneObject& car = HookCar(play, truck);
    play.RunFor(1);
    const Vec3 hook = TowingScript::instance->towPoint->Position();
    const Quat bend = Space::Yaw(45);
    car.SetPositionAndRotation(hook + bend * (car.Position() - hook), bend * car.Rotation());
    play.RunFor(0.5f);
    ASSERT_TRUE(play.Press("DetachCarTowing"));
    play.RunFor(2);
    for (const SceneObject* each : {&std::as_const(truck), &std::as_const(car)})
        EXPECT_TRUE(CarSafety::IsUpright(*each, 5)) << each->Name();
}

// When it has rolled over, and when it has sunk.
TEST(TowTruck, LetsGoOfTheCarBeforeItIsPutElsewhere)
{
    Play play("Gameplay", OwnerOfTruckAndCar);
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    const SceneObject& car = HookCar(play, truck);
    play.RunFor(1);
    const Vec3 stood = car.Position();
    Play::Call(*Find::First<RepositionPlayerBtn>(true), "RepositionPlayer");
    EXPECT_FALSE(TowingScript::instance->IsTowing());
    play.RunFor(1);
    EXPECT_LT(glm::distance(car.Position(), stood), 1);

    GameCanvas::Instance->ExitCar();
    HookCar(play, truck);
    play.RunFor(1);
    truck.SetPosition(truck.Position() - Space::Up * 200.0f);
    play.RunFor(6);
    EXPECT_FALSE(TowingScript::instance->IsTowing());
    for (const SceneObject* each : {&std::as_const(truck), &car})
        EXPECT_TRUE(CarSafety::IsInsideMap(each->Position()) && CarSafety::IsUpright(*each, 20))
            << each->Name();
}

// In short pushes, until he is offered to be taken back to the road.
static SceneObject* DriveAgainstAWall(Play& play, const SceneObject& truck)
{
    SceneObject* wall = SceneObject::Create("Wall");
    wall->SetPosition(truck.Position() + truck.Forward() * 4.0f);
    wall->Add<BoxCollider>()->size = Vec3(1, 4, 8);
    for (int push = 0; push < 12; ++push) {
        truck.Get<CarController>()->overridingInputs = CarInputs{.throttle = 0.6f};
        play.RunFor(0.4f);
        truck.Get<CarController>()->overridingInputs = CarInputs{};
        play.RunFor(0.6f);
    }
    return wall;
}

TEST(TowTruck, BringsItsLoadAlongWhenItIsTakenBackToTheRoad)
{
    Play play("Gameplay", OwnerOfTruckAndCar);
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    const SceneObject& car = HookCar(play, truck);
    play.RunFor(1);
    SceneObject* wall = DriveAgainstAWall(play, truck);
    ASSERT_TRUE(play.Press("RepositionPlayer"));
    play.RunFor(3);
    EXPECT_TRUE(TowingScript::instance->IsTowing());
    EXPECT_LT(glm::distance(truck.Position(), car.Position()), 8);
    truck.Get<CarController>()->overridingInputs = CarInputs{.throttle = 0.6f};
    const Vec3 from = car.Position();
    wall->Destroy();
    play.RunFor(4);
    EXPECT_GT(glm::distance(car.Position(), from), 10);
    EXPECT_LT(glm::distance(truck.Position(), car.Position()), 8);
}

TEST(TowTruck, IsTakenBackToTheRoadOnlyWhereItsDriverHasTriedSinceHeGotIn)
{
    Play play("Gameplay", OwnerOfTruckAndCar);
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    truck.SetPositionAndRotation({-60, 11, 147}, Space::Yaw(90));
    play.RunFor(1);
    GameCanvas::Instance->EnterJunkyardTowingCar();
    play.RunFor(1);
    DriveAgainstAWall(play, truck);
    const SceneObject& offer = *Find::First<RepositionPlayerBtn>(true)->button;
    WorldMap::instance->ToggleSize();
    play.RunFor(1);
    WorldMap::instance->ToggleSize();
    play.RunFor(1);
    EXPECT_TRUE(offer.IsActive()) << "a look at the map changes nothing";
    GameCanvas::Instance->ExitCar();
    play.RunFor(1);
    GameCanvas::Instance->EnterJunkyardTowingCar();
    play.RunFor(1);
    EXPECT_FALSE(offer.IsActive());
}

// The player buys a wreck at the scrapyard, rents the truck and pulls it to his yard.
static void FetchWreck(Play& play)
{
    play.RunFor(2);
    GameCanvas& hud = *GameCanvas::Instance;
    SellerCarSpawn* seller = JunkyardSpot::instance->Sellers->GetBelow<SellerCarSpawn>(true);
    const SceneObject& place = *seller->CarSpawnLocation;
    HeroPlayerScript::Instance->StandAt(place.Position() + place.Forward() * 4.0f + Vec3(0, 0.3f, 0), 0);
    ASSERT_TRUE(play.WaitUntil([&] { return seller->HasCarForSale(); }, 20));
    play.RunFor(1);
    SceneObject& wreck = *seller->car_container;
    ASSERT_TRUE(CarTrade::Buy(wreck, {.source = "seller", .price = Coins(1000)}));
    hud.CurrentSelectedCar = &wreck;
    hud.Show_Panel_CarOptions();
    play.RunFor(1);
    ASSERT_TRUE(play.Press("Show_Panel_JunkyardBuyCarTow"));
    play.RunFor(1);
    ASSERT_TRUE(play.Press("checkRentJunkyardTowingCar"));
    play.RunFor(2);
    EXPECT_GT(GameCanvas::RentTowPrice(), 0) << "or one rent would do for ever";
    hud.ExitCar();
    play.RunFor(1);
    hud.CurrentSelectedCar = &wreck;
    hud.Show_Panel_CarOptions();
    ASSERT_TRUE(play.Press("Show_Panel_JunkyardBuyCarTow"));
    play.RunFor(1);
    EXPECT_FALSE(play.Press("checkRentJunkyardTowingCar")) << "he has it still";
    ASSERT_TRUE(play.Press("EnterJunkyardTowingCar"));
    play.RunFor(1);
    EXPECT_TRUE(hud.RentTowingTruckEnabled);
    EXPECT_GT(hud.progressTimePassed, 3) << "his time goes on";

    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    truck.SetPositionAndRotation({-204, 10.9f, 176}, Space::Yaw(180)); // outside of the gate
    wreck.SetPositionAndRotation(truck.Position() - truck.Forward() * 6.4f, truck.Rotation());
    play.RunFor(1);
    ASSERT_TRUE(play.Press("AttachCarTowing"));
    play.RunFor(2);
    Driver driver(play, *truck.Get<CarController>());
    ASSERT_TRUE(driver.GoTo({{-111, 10.2f, 157}, {-107, 10.2f, 166}, {-100, 10.2f, 170}, {-85, 10.2f, 170}}))
        << driver.trouble;
    play.RunFor(0.5f); // on the hook still when the game ends
    EXPECT_TRUE(ShowroomParkingSpots::instance->IsCarInDealershipArea(wreck));
}

TEST(TowTruck, BringsAWreckHomeThatIsRepairedAndSold)
{
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "towed-wreck";
    std::filesystem::remove_all(folder);
    ASSERT_TRUE(Play::InOwnProcess([&] {
        Play play("Gameplay", Experienced("v1", {{"RepairUnlocked", 1}}), false, folder);
        FetchWreck(play);
        Prefs::Store().CommitNow();
    }));
    Play play("Gameplay", {}, false, folder);
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&] { return !showroom.GetOwnedCars().empty(); }, 20));
    play.RunFor(1);
    EXPECT_EQ(GameCanvas::RentTowPrice(), 0) << "he had the truck for a part of his time";
    SceneObject& wreck = *showroom.GetOwnedCars()[0];
    const CarInfoRandomizer& info = *wreck.Get<CarInfoRandomizer>();
    EXPECT_TRUE(showroom.IsCarInDealershipArea(wreck));
    EXPECT_TRUE(info.rustEnable);

    LiftStationSpot::instance->currentCar = &wreck;
    GameCanvas::Instance->showPanelCarRepair();
    Play::Call(*GameCanvas::Instance, "PayRepairCar");
    play.RunFor(0.5f);
    Play::Call(*GameCanvas::Instance, "BuyInstantRepair");
    ASSERT_TRUE(play.WaitUntil([&] { return !ServiceBay::Holding(&wreck); }, 30));
    EXPECT_EQ(info.damage, 0);
    const int32_t money = Prefs::GetInt("Money");
    ASSERT_TRUE(CarTrade::Sell(wreck, {.price = 5000}));
    EXPECT_EQ(Prefs::GetInt("Money"), money + 5000);
}
