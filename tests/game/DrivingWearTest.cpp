// In the second economy driving costs fuel, and crashes cost the part that was hit.
#include "economy/PartsV2.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Contacts.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/DriverHands.h"
#include "packages/vehicle/PlayerCar.h"
#include "play/CarState.h"
#include "play/Play.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/DashboardOdometer.h"
#include "state/cars/DrivingV2.h"
#include "state/cars/OwnedCar.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

// With 2 km left in the tank, on day 10.
class DrivingWear : public testing::Test {
protected:
    Play play{
        "TestGround",
        {{"EconomyVariant", "v2"},
         {"Day", 10},
         {"v2skill_1_0", 1},
         {"carMileagevalue_car3_1", 1000},
         {"v2_state_car3_1", CarState{.fuel = 0.96, .dirt = 0.1, .minute = 15120, .highestPrice = 24000}}}};
    Log::Capture log;
    SceneObject& car = *CarLoader::Instantiate("car3_1", {0, 0.62f, 0}, Quat(1, 0, 0, 0));
    CarInfoRandomizer& info = *car.Get<CarInfoRandomizer>();
    CarController& controller = *car.Get<CarController>();

    void SetUp() override
    {
        car.Get<CarCustomization>()->CarPrefId = "car3_1";
        car.Get<Body>()->SetKinematic(true);
        DrivingV2::Ensure(&car);
        play.RunFor(0.1f);
        info.isInCar = true;
        play.RunFor(0.1f);
    }

    void Move(float metres, int frames = 1)
    {
        for (int i = 0; i < frames; ++i) {
            car.SetPosition(car.Position() + Vec3(0, 0, i % 2 ? metres : -metres));
            play.RunFor(Play::Frame / 2);
        }
    }

    int Count(std::string_view part) const
    {
        return int(std::ranges::count_if(log.Lines(), [part](const Log::Line& line) {
            return line.message.find(part) != std::string::npos;
        }));
    }

    void Hit(const Vec3& at, float kmh)
    {
        const Vec3 point = car.PointToWorld(at) + car.Get<Body>()->WorldCenterOfMass() - car.Position();
        PlayerCar::TellOfCollision(controller,
                                   {.relativeVelocity = {0, 0, -kmh / 3.6f}, .points = std::span(&point, 1)});
    }
};

}

TEST_F(DrivingWear, BurnsFuelUntilTheCarStops)
{
    const float torque = controller.Train().maxTorque;
    EXPECT_FLOAT_EQ(controller.maxEngineTorque, torque * 1.01f);
    Move(60); // towed
    EXPECT_DOUBLE_EQ(info.v2State.fuel, 0.96);
    Move(40, 40);
    EXPECT_NEAR(info.v2State.fuel, 0.992, 1e-5);
    EXPECT_EQ(info.carFuel, 1);

    // A new engine stays in the car.
    OwnedCar("car3_1").Set(CarKeys::Engine, 1);
    car.Get<CarCustomization>()->RefreshCar();
    EXPECT_FLOAT_EQ(controller.maxEngineTorque, (torque + 30) * 1.01f);
    info.isInCar = false;
    play.RunFor(0.1f);
    EXPECT_FLOAT_EQ(controller.maxEngineTorque, torque + 30);
    EXPECT_EQ(OwnedCar("car3_1").Get(CarKeys::Mileage), 1002); // 1.6 km more
    EXPECT_TRUE(Prefs::GetText("v2_state_car3_1").starts_with("0;0;0.99"));

    info.isInCar = true;
    Move(40, 20);
    EXPECT_EQ(controller.maxEngineTorque, 0);
    EXPECT_EQ(Count("out_of_fuel"), 1);
    info.SaveCarFuel();
    EXPECT_TRUE(info.hasPaidForFuel);
    play.RunFor(0.1f);
    EXPECT_GT(controller.maxEngineTorque, torque);
    info.refuellingComplete = true;
    info.hasPaidForFuel = false;
    Move(40);
    EXPECT_TRUE(info.refuellingComplete) << "he still has to pay";
    info.hasPaidForFuel = true;
    Move(40);
    EXPECT_FALSE(info.refuellingComplete) << "it can be filled up again";
}

TEST_F(DrivingWear, IsKeptWhenTheGameIsLeftAtTheWheel)
{
    Move(40, 25);
    Loop::Pause();
    EXPECT_EQ(OwnedCar("car3_1").Get(CarKeys::Mileage), 1001);
    EXPECT_TRUE(Prefs::GetText("v2_state_car3_1").starts_with("0;0;0.98"));
}

TEST_F(DrivingWear, GathersTheDirtOfTheRoad)
{
    info.AddV2Drive(0, 60);
    EXPECT_NEAR(info.v2State.dirt, 0.1 + 0.06 - 0.042, 1e-9);
}

TEST_F(DrivingWear, DamagesThePartThatIsHit)
{
    Hit({0, 0, 2}, 40);
    EXPECT_EQ(info.v2State.Damage(), 0) << "too slow";
    Hit({0, 0, 2}, 75);
    Hit({0, 0, -2}, 100); // still the same crash
    EXPECT_DOUBLE_EQ(info.v2State.body.frontBumper, 0.5);
    EXPECT_EQ(info.v2State.body.rearBumper, 0);
    EXPECT_EQ(Count("crash"), 1);
    EXPECT_EQ(info.damage, 1); // 0.625

    const struct {
        Vec3 at;
        int32_t part;
    } cases[] = {{{0, 0.1f, 2}, 2}, {{0, 0.2f, 2}, 0},    {{0.3f, 0, -2}, 3},  {{0, 0.5f, -2}, 1},
                 {{-2, 0, 2}, 4},   {{1, 0.5f, 0.1f}, 5}, {{-1, 0, -0.1f}, 6}, {{1, 0, -0.1f}, 7}};
    car.SetRotation(Space::Yaw(70));
    for (const auto& [at, part] : cases) {
        const Vec3 point = car.Get<Body>()->WorldCenterOfMass() + car.DirectionToWorld(at);
        EXPECT_EQ(car.Get<DrivingV2>()->PartHit({.points = std::span(&point, 1)}), part)
            << at.x << " " << at.z;
    }
    EXPECT_EQ(car.Get<DrivingV2>()->PartHit({}), Economy::PartsV2::FrontBumper);
}

TEST_F(DrivingWear, IsCountedOnTheDashboard)
{
    SceneObject* dashboard = SceneObject::Create("dashboard");
    DashboardOdometer* odometer = dashboard->Add<DashboardOdometer>();
    odometer->odometerText = dashboard->Add<Label>();
    play.RunFor(0.1f);
    EXPECT_EQ(odometer->odometerText->Text(), "------");
    CarController::ActivePlayerCar = &controller;
    play.RunFor(0.1f);
    EXPECT_EQ(odometer->odometerText->Text(), "001000");
    DriverHands::settings.showsMiles = true;
    play.RunFor(0.1f);
    EXPECT_EQ(odometer->odometerText->Text(), "000620");
}
