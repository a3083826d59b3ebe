// The small tests of the road: each is passed and failed where it stands in the town.
#include "minigames/road/DrivingTest.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "minigames/road/SeatBelt.h"
#include "minigames/road/Warnings.h"
#include "packages/vehicle/CarController.h"
#include "play/Experienced.h"
#include "ui/UiPulseScale.h"

#include <gtest/gtest.h>

class RoadTests : public testing::Test {
protected:
    RoadTests()
    {
        play.RunFor(3);
        Play::GetInto("car24_1");
        play.RunFor(1);
    }

    // Along the middle of what stands there, from `from` metres before it to as far behind.
    void Pass(const SceneObject& place, float metresASecond, float from = 14)
    {
        CarController& car = *CarController::ActivePlayerCar;
        const Vec3 start = place.PointToWorld({0, 0.6f, -from});
        const Vec3 ahead = place.Forward(); // what he runs into is gone afterwards
        const Quat heading = place.Rotation();
        for (float gone = 0; gone < 2 * from; gone += metresASecond * Play::Frame) {
            car.Object().SetPositionAndRotation(start + ahead * gone, heading);
            car.Get<Body>()->SetVelocity(ahead * metresASecond);
            play.RunFor(Play::Frame);
        }
    }
    static const SceneObject& Place(DrivingTask task, int number = 0)
    {
        for (const DrivingTest* test : Find::All<DrivingTest>())
            if (test->task == task && number-- == 0)
                return test->Object();
        throw std::runtime_error("the town has no such test");
    }

    Play play{"Gameplay",
              Experienced("v1", {{"MyGarageCars", "car24_1,"}, {"Money", 100}, {"LastLevelPopupShown", 99}})};
};

TEST_F(RoadTests, TellHowHeDidAndPayAtTheGateOnceADay)
{
    Warnings& hub = *Warnings::instance;
    Pass(Place(DrivingTask::Crosswalk), 20);
    EXPECT_TRUE(hub.CrosswalkPopupFailed->IsActive());
    play.RunFor(4);
    EXPECT_FALSE(hub.CrosswalkPopupFailed->IsActive());
    Pass(Place(DrivingTask::Crosswalk, 1), 20);
    EXPECT_FALSE(hub.CrosswalkPopupFailed->IsActive()) << "he has just heard it";
    Pass(Place(DrivingTask::Crosswalk), 8);
    EXPECT_TRUE(hub.CrosswalkPopupComplete->IsActive());

    const SceneObject& gate = *Find::Object("Speed gate 0");
    Pass(gate, 15);
    EXPECT_TRUE(hub.SpeedGateFailedPopup->IsActive());
    EXPECT_FALSE(hub.CrosswalkPopupComplete->IsActive()) << "one at a time";
    EXPECT_EQ(Prefs::GetInt("Money"), 100);
    Pass(gate, 30);
    EXPECT_TRUE(hub.SpeedGatePassedPopup->IsActive());
    EXPECT_EQ(Prefs::GetInt("Money"), 900);
    Pass(gate, 30);
    EXPECT_EQ(Prefs::GetInt("Money"), 900);
}

TEST_F(RoadTests, LetThoseBeWhoLeaveTheCrossing)
{
    const Warnings& hub = *Warnings::instance;
    const SceneObject& sign = Place(DrivingTask::Stop);
    SceneObject& away = *SceneObject::Create("Away");
    away.SetPositionAndRotation(sign.Position(), sign.Rotation() * Space::Yaw(180));
    Pass(away, 10);
    EXPECT_FALSE(hub.StopPopupFailed->IsActive());
    Pass(sign, 10);
    EXPECT_TRUE(hub.StopPopupFailed->IsActive());
}

TEST_F(RoadTests, AskForASignalBeforeATurn)
{
    Warnings& hub = *Warnings::instance;
    CarController& car = *CarController::ActivePlayerCar;
    const auto turnLeftAt = [&](const SceneObject& crossing) {
        for (int i = 0; i < 60; ++i) {
            const float part = float(i) / 60;
            const Vec3 place =
                part < 0.5f ? Vec3(0, 0.6f, -20 + 40 * part) : Vec3(-40 * (part - 0.5f), 0.6f, 0);
            car.Object().SetPositionAndRotation(crossing.PointToWorld(place),
                                                Space::Yaw(part < 0.5f ? 0.0f : 270.0f));
            play.RunFor(Play::Frame);
        }
    };
    turnLeftAt(Place(DrivingTask::Turning));
    EXPECT_TRUE(hub.SignalLeftPopupFailed->IsActive());
    play.PressKey(Key::Comma);
    turnLeftAt(Place(DrivingTask::Turning, 1));
    EXPECT_TRUE(hub.SignalLeftPopupComplete->IsActive());
}

TEST_F(RoadTests, CountEachWarningOnce)
{
    Warnings& hub = *Warnings::instance;
    Pass(Place(DrivingTask::SeatBelt), 10);
    EXPECT_TRUE(hub.SeatBeltFailed);
    const UiPulseScale& call = *Find::First<SeatBelt>()->button->Get<UiPulseScale>();
    EXPECT_TRUE(call.IsEnabled());
    play.PressKey(Key::V);
    EXPECT_TRUE(hub.SeatBeltOn);
    Pass(Place(DrivingTask::SeatBelt), 10);
    EXPECT_EQ(hub.warningsNbr, 1);

    const SceneObject& rock = *Find::Object("Rock");
    Pass(rock, 8, 5);
    EXPECT_TRUE(hub.RockTriggered);
    const SceneObject& deer = *Find::Object("Deer");
    Pass(deer, 4, 4);
    EXPECT_TRUE(hub.DeerTriggered);
    EXPECT_EQ(hub.warningsNbr, 3);
    EXPECT_TRUE(hub.TotalWarningsTxt->Object().IsActive());
    play.RunFor(4);
    EXPECT_FALSE(hub.TotalWarningsTxt->Object().IsActive());
}
