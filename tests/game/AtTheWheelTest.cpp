// What the player can do at the wheel besides driving.
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/ui/CanvasGroup.h"
#include "hud/GameCanvas.h"
#include "minigames/road/TurnSignals.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "play/Play.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarSafety.h"
#include "state/cars/OwnedCar.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/menus/PauseMenu.h"
#include "ui/sound/Horn.h"

#include <gtest/gtest.h>

#include <cmath>
using namespace Hearthforge;
TEST(AtTheWheel, ACarOnItsRoofComesBackOnItsWheelsAndGearsAreChangedByHand)
{
    Play play("Gameplay",
              {{"CarsSold", 1}, {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}, {"ShiftsByHand", 1}});
    CarLoader::LoadSync("car3_1");
    ASSERT_TRUE(play.WaitUntil([] { return !ShowroomParkingSpots::instance->GetOwnedCars().empty(); }, 10));
    play.RunFor(1);
    SceneObject& car = *ShowroomParkingSpots::instance->GetOwnedCars().at(0);
    GameCanvas::Instance->CurrentSelectedCar = &car;
    GameCanvas::Instance->EnterCar();
    play.RunFor(3);
    const CarController& controller = *car.Get<CarController>();
    EXPECT_EQ(controller.gearbox.index, 0);
    EXPECT_TRUE(play.Press("ShiftUp"));
    play.RunFor(1);
    EXPECT_EQ(controller.gearbox.index, 1);
    EXPECT_FALSE(play.Press("RepositionPlayer"));

    const AudioSource& horn = *Find::First<Horn>()->hornSource;
    Input::FeedKey(Key::H, true);
    play.RunFor(0.5f);
    EXPECT_TRUE(horn.IsPlaying());
    Input::FeedKey(Key::H, false);
    play.RunFor(0.1f);
    EXPECT_FALSE(horn.IsPlaying());

    car.SetPositionAndRotation(car.Position() + Vec3(0, 1.2f, 0), Space::FromEuler({0, 30, 180}));
    play.RunFor(4);
    ASSERT_TRUE(play.Press("RepositionPlayer"));
    play.RunFor(1);
    EXPECT_TRUE(CarSafety::IsUpright(car, 5));
    EXPECT_LT(glm::length(car.Get<Body>()->Velocity()), 0.5f);
}

TEST(AtTheWheel, ACarThatLiesAgainstAHouseDoesntComeBackInIt)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}});
    play.RunFor(2);
    Play::GetInto("car3_1");
    play.RunFor(1);
    SceneObject& car = CarController::ActivePlayerCar->Object();
    car.SetPositionAndRotation({153.1f, 11.1f, -103.4f}, Space::FromEuler({0, -8, -69}));
    play.RunFor(3);
    ASSERT_TRUE(play.Press("RepositionPlayer"));
    play.RunFor(1);
    EXPECT_TRUE(CarSafety::IsUpright(car, 10));
    const float eastOfWall = car.Position().x - 154.3f;
    EXPECT_FALSE(eastOfWall > 0 && eastOfWall < 6.5f && std::abs(car.Position().z + 103) < 4)
        << "in the house";
}

TEST(AtTheWheel, ACarStaysWhereOneGetsOut)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}});
    play.RunFor(2);
    Play::GetInto("car3_1");
    play.RunFor(1);
    SceneObject& car = CarController::ActivePlayerCar->Object();
    car.SetPosition(car.Position() + Vec3(0, 0.3f, 0) + 14.0f * car.Forward());
    play.RunFor(2);
    GameCanvas::Instance->ExitCar();
    EXPECT_NEAR(OwnedCar("car3_1").Get(CarKeys::PositionZ), car.Position().z, 0.5f);
}

TEST(AtTheWheel, ABushIsNoGroundForACar)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}});
    play.RunFor(2);
    Play::GetInto("car3_1");
    play.RunFor(2);
    SceneObject& car = CarController::ActivePlayerCar->Object();
    const Vec3 place = car.Position();
    for (const float height : {0.44f, 1.08f}) {
        SceneObject* bush = SceneObject::CreateTemplate("bush");
        bush->SetLayer(Layers::Soft);
        bush->Add<BoxCollider>()->size = {1.3f, height, 1.3f};
        const float ground = place.y - CarSafety::RestHeight(car);
        bush = bush->Instantiate({place.x, ground + height / 2, place.z}, Quat(1, 0, 0, 0));
        play.RunFor(0.5f);
        EXPECT_LT(glm::distance(car.Position(), place), 0.1f) << "its driver is taken elsewhere";
        EXPECT_NEAR(CarSafety::TryGetGroundedPosition(car, place)->y, place.y, 0.1f) << "it hangs in the air";
        bush->Destroy();
    }
}

TEST(AtTheWheel, ACarThatIsDrivenHomeIsThereBeforeOneGetsOut)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}});
    play.RunFor(2);
    Play::GetInto("car3_1");
    play.RunFor(1);
    SceneObject& car = CarController::ActivePlayerCar->Object();
    const Vec3 home = car.Position(), village(44, 10.8f, -76);
    OwnedCar("car3_1").Set(CarKeys::PositionZ, village.z); // where he has bought it
    for (const Vec3& place : {village, home}) {
        car.SetPosition(place);
        play.RunFor(1);
    }
    EXPECT_NEAR(OwnedCar("car3_1").Get(CarKeys::PositionZ), home.z, 0.5f);
}

TEST(AtTheWheel, ThumbsSteerAndBoostInEachWay)
{
    Play play("DrivingGround", {}, true);
    play.RunFor(1);
    for (const DrivingControls controls : {DrivingControls::Buttons, DrivingControls::Tilt}) {
        DriverHands::settings.controls = controls;
        play.RunFor(0.1f);
        EXPECT_TRUE(Find::Object("Arrows"));
    }
    for (const bool hasNitrous : {false, true}) {
        CarController::ActivePlayerCar->hasNitrous = hasNitrous;
        play.RunFor(0.1f);
        EXPECT_EQ(bool(Find::Object("Boost")), hasNitrous);
    }
}

TEST(AtTheWheel, APausedCarWaitsForTheThumbsToComeBack)
{
    Play play("DrivingGround", {}, true);
    play.RunFor(1);
    PauseMenu& menu = *SceneObject::Create("PauseMenu")->Add<PauseMenu>();
    const CarController& car = *CarController::ActivePlayerCar;
    const auto press = [&](float seconds) {
        Input::FeedKey(Key::W, true);
        play.RunFor(seconds);
        Input::FeedKey(Key::W, false);
    };
    press(4);
    ASSERT_GT(car.Speed(), 5);
    menu.ResumeGame();
    play.RunFor(4);
    EXPECT_NEAR(car.Speed(), 0, 0.5f);
    press(2);
    EXPECT_GT(car.Speed(), 2);
}

TEST(AtTheWheel, ACarWaitsForWhoeverIsInAnotherWindow)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"MyGarageCars", "car3_1,"}});
    play.RunFor(1);
    const PanelHandle& pause = Find::First<PauseMenu>()->PausePopup;
    Loop::LoseFocus();
    EXPECT_FALSE(pause.activeSelf()) << "on foot";
    Play::GetInto("car3_1");
    play.RunFor(1);
    Loop::LoseFocus();
    EXPECT_TRUE(pause.activeSelf());
    play.RunFor(2);
    EXPECT_LT(Clock::Scale(), 0.01f);
}

TEST(AtTheWheel, NamesOfKeysLeaveTheRoadFreeOnTheWay)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"MyGarageCars", "car3_1,"}});
    play.RunFor(1);
    Play::GetInto("car3_1");
    play.RunFor(1);
    SceneObject& car = CarController::ActivePlayerCar->Object();
    const Vec3 place = car.Position();
    const auto drive = [&](float seconds, float speed) { // without getting anywhere
        for (float time = 0; time < seconds; time += Play::Frame) {
            car.SetPosition(place);
            car.Get<Body>()->SetVelocity(car.Forward() * speed);
            play.RunFor(Play::Frame);
        }
    };
    const CanvasGroup& horn = *Find::First<Horn>()->Get<CanvasGroup>();
    const CanvasGroup& signals = *Find::First<TurnSignals>()->Get<CanvasGroup>();
    EXPECT_EQ(horn.Alpha(), 1);
    drive(2, 0);
    EXPECT_TRUE(Find::Object("ExitCarHalo")) << "he is new to it";
    drive(3.5f, 10);
    EXPECT_EQ(horn.Alpha(), 0);
    EXPECT_FALSE(Find::Object("ExitCarHalo")) << "round nothing";
    EXPECT_EQ(signals.Alpha(), 0);
    Input::FeedKey(Key::Period, true);
    drive(1, 10);
    EXPECT_EQ(TurnSignals::Direction(), 1);
    EXPECT_EQ(signals.Alpha(), 1);
    EXPECT_EQ(horn.Alpha(), 0);
    drive(1, 0);
    EXPECT_EQ(horn.Alpha(), 1);
}

TEST(AtTheWheel, WhoseWheelsSpinInTheAirIsTakenBackToTheRoad)
{
    Play play("Gameplay", {{"CarsSold", 1}, {"MyGarageCars", "car5_1,"}, {"GarageCarIdCounter", 1}});
    play.RunFor(2);
    Play::GetInto("car5_1");
    play.RunFor(1);
    SceneObject& car = CarController::ActivePlayerCar->Object();
    const Vec3 village(44, 10.8f, -76);
    SceneObject* stone = SceneObject::Create("Stone");
    stone->SetPosition(village);
    stone->Add<BoxCollider>()->size = Vec3(1, 1.6f, 1.5f);
    car.SetPosition(village + Vec3(0, 1.2f, 0));
    Input::FeedKey(Key::W, true);
    play.RunFor(4);
    EXPECT_FALSE(play.Press("RepositionPlayer"));
    play.RunFor(6);
    EXPECT_TRUE(play.Press("RepositionPlayer"));
    EXPECT_GT(glm::distance(car.Position(), village), 1) << "off the stone";
}
