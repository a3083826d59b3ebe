// The player pulls a car home with his own truck.
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "hud/GameCanvas.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "state/cars/CarKeys.h"
#include "state/cars/CarLoader.h"
#include "state/cars/OwnedCar.h"
#include "town/JunkyardSpot.h"
#include "town/TowingScript.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

TEST(TowTruck, PullsACarOfThePlayers)
{
    Play play("Gameplay", {{"CarsSold", 1},
                           {"PlayerLevel", 6},
                           {"AuctionUnlocked", 1},
                           {"GarageTuningUnlocked", 1},
                           {"TowingCarPurchased", 1},
                           {"MyGarageCars", "car3_1,"},
                           {"GarageCarIdCounter", 1}});
    CarLoader::LoadSync("car3_1");
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&] { return !showroom.GetOwnedCars().empty(); }, 10));
    play.RunFor(1);
    SceneObject& car = *showroom.GetOwnedCars().at(0);
    SceneObject& truck = *JunkyardSpot::instance->TowingTruck;
    truck.SetPositionAndRotation({-60, 11, 147}, Space::Yaw(90));
    play.RunFor(1);
    GameCanvas::Instance->EnterJunkyardTowingCar();
    play.RunFor(1);
    car.SetPositionAndRotation(truck.Position() - truck.Forward() * 6.2f, truck.Rotation());
    play.RunFor(1);
    ASSERT_TRUE(play.Press("AttachCarTowing"));
    play.RunFor(1.5f);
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
}
