// Every car does what its papers say, and can be driven.
#include "engine/content/Content.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/WheelCollider.h"
#include "engine/render/Camera.h"
#include "engine/render/ShaderValues.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarFigures.h"
#include "packages/vehicle/CarLight.h"
#include "packages/vehicle/CarTrailer.h"
#include "packages/vehicle/DrivingCamera.h"
#include "packages/vehicle/PlayerCar.h"
#include "packages/vehicle/RCC_CarModes.h"
#include "packages/vehicle/TyreMarks.h"
#include "state/cars/ComHeight.h"
#include "world/PlayerHeadlights.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr int CarCount = 103;

SceneObject* MakeGround(float slope = 0)
{
    static const OffscreenContext pictures; // for what the cars look like; nothing is drawn
    SceneObject* ground = SceneObject::CreateTemplate("ground");
    ground->Add<BoxCollider>()->size = {40000, 1, 40000};
    return ground->Instantiate(Space::FromEuler({slope, 0, 0}) * Vec3(0, -0.5f, 0),
                               Space::FromEuler({slope, 0, 0}));
}

// As the game sets every car before it drives: the centre of mass raised, the gears as in Sport.
CarController& MakeCar(const std::string& name, const Vec3& position, const Quat& rotation = Quat(1, 0, 0, 0))
{
    auto& car = *Content::Template(name)->Instantiate(position, rotation)->Get<CarController>();
    const float before = car.centerOfMass->Position().y;
    car.centerOfMass->Get<ComHeight>()->ApplyComY();
    car.centerOfMass->Get<ComHeight>()->ApplyComY(); // counts once
    EXPECT_NEAR(car.centerOfMass->Position().y, before + 0.26f, 0.001f);
    auto& modes = *car.Get<RCCExtensions::RCC_CarModes>();
    modes.currentMode = 0;                          // its first frame takes the next one
    for (const char* extra : {"Lights", "Exhaust"}) // a hundred cars in a minute
        if (SceneObject* found = car.Object().FindChild(extra))
            found->SetActive(false);
    car.isDrivenFromOutside = true;
    car.Get<Body>()->SetKinematic(false);
    car.StartEngine(true);
    return car;
}

template <class Each>
void RunFor(float seconds, Each&& each, double frame = 0.02)
{
    for (double time = 0; time < seconds; time += frame) {
        each(float(time));
        Loop::RunFrame(frame);
    }
}

void Push(CarController& car, float speed)
{
    car.Get<Body>()->SetVelocity(car.Object().Forward() * (speed / 3.6f));
    car.Get<Body>()->SetAngularVelocity(Vec3(0));
}

struct Measures {
    CarController& car;
    float toHundred = 0, topSpeed = 0, braking = 0, grip = 0, tilt = 0;
    float brakesFrom = 0;
};

}

TEST(Driving, EveryCarKeepsToItsPapers)
{
    MakeGround();
    std::vector<Measures> all;
    for (int i = 0; i < CarCount; ++i)
        all.push_back({MakeCar("car" + std::to_string(i), {float(i - CarCount / 2) * 12, 0.5f, -15000})});
    const auto runAll = [&](float seconds, auto&& each) {
        RunFor(seconds, [&](float time) {
            for (Measures& one : all)
                each(one, one.car, time);
        });
    };
    runAll(1, [](Measures&, CarController&, float) {});
    runAll(100, [](Measures& one, CarController& car, float time) {
        car.inputs = {.throttle = 1};
        one.topSpeed = std::max(one.topSpeed, car.Speed());
        if (one.toHundred == 0 && car.Speed() >= 100)
            one.toHundred = time;
    });

    for (Measures& one : all) {
        one.car.reversesByItself = false;
        Push(one.car, 105);
    }
    runAll(10, [](Measures& one, CarController& car, float) {
        const float at = car.Object().Position().z;
        if (one.brakesFrom == 0 && car.Speed() <= 100)
            one.brakesFrom = at;
        car.inputs = {.brake = one.brakesFrom != 0 ? 1.0f : 0.0f};
        if (one.braking == 0 && one.brakesFrom != 0 && car.Speed() < 0.5f)
            one.braking = at - one.brakesFrom;
    });

    // In circles far from each other.
    for (size_t i = 0; i < all.size(); ++i) {
        all[i].car.Object().SetPosition({float(i % 10) * 300, 0.5f, float(i / 10) * 300});
        Push(all[i].car, 60);
    }
    runAll(10, [](Measures& one, CarController& car, float time) {
        const float missing = std::min(60.0f, one.topSpeed * 0.4f) - car.Speed();
        car.inputs = {.throttle = std::clamp(missing * 0.2f, 0.0f, 1.0f),
                      .steering = std::min(time / 3, 1.0f)};
        const Body& body = *car.Get<Body>();
        if (time >= 6)
            one.grip += body.AngularVelocity().y * glm::length(body.Velocity()) / 9.81f / 200;
        one.tilt = std::max(one.tilt, Space::AngleBetween(car.Object().Up(), Space::Up));
    });

    for (const Measures& one : all) {
        const CarFigures& papers = *one.car.Get<CarFigures>();
        SCOPED_TRACE(one.car.Object().Name());
        EXPECT_NEAR(one.toHundred / papers.secondsToHundred, 1, 0.1f);
        EXPECT_NEAR(one.topSpeed / papers.topSpeed, 1, 0.1f);
        EXPECT_NEAR(one.braking / papers.brakingDistance, 1, 0.1f);
        EXPECT_NEAR(one.grip / one.car.Train().grip, 1, 0.15f);
        EXPECT_LT(one.tilt, 8);
    }
}

TEST(Driving, NitrousIsFeltFromTheStart)
{
    MakeGround();
    std::array<CarController*, 2> cars{&MakeCar("car9", {0, 0.5f, 0}), &MakeCar("car9", {12, 0.5f, 0})};
    RunFor(1, [](float) {});
    for (CarController* car : cars)
        car->hasNitrous = true;
    RunFor(6, [&](float) {
        cars[0]->inputs = {.throttle = 1};
        cars[1]->inputs = {.throttle = 1, .boost = 1};
    });
    EXPECT_GT(cars[1]->Speed(), 1.2f * cars[0]->Speed());
}

TEST(Driving, ItStandsOnSlopesAndSleeps)
{
    MakeGround(12);
    const Quat uphill = Space::FromEuler({12, 0, 0});
    std::vector<CarController*> cars;
    for (int i = 0; i < 8; ++i)
        cars.push_back(&MakeCar("car" + std::to_string(i * 13), uphill * Vec3(float(i) * 8, 0.5f, 0),
                                uphill * Space::Yaw(float(i) * 45)));
    RunFor(2, [](float) {});
    for (CarController* car : cars) {
        const Vec3 before = car->Object().Position();
        float shake = 0;
        RunFor(3, [&](float) { shake = std::max(shake, glm::length(car->Get<Body>()->Velocity())); });
        EXPECT_LT(glm::distance(car->Object().Position(), before), 0.01f) << car->Object().Name();
        EXPECT_LT(shake, 0.02f) << car->Object().Name();
        EXPECT_FALSE(car->Get<Body>()->IsAwake()) << car->Object().Name();
    }
}

TEST(Driving, FramesMakeNoDifference)
{
    MakeGround();
    std::vector<Vec3> ends;
    for (const double frame : {1.0 / 30, 1.0 / 60, 1.0 / 120}) {
        CarController& car = MakeCar("car5", {float(ends.size()) * 200, 0.5f, 0});
        RunFor(
            1, [](float) {}, frame);
        const Vec3 start = car.Object().Position();
        car.inputs = {.throttle = 1, .steering = 0.1f};
        RunFor(
            8, [](float) {}, frame);
        ends.push_back(car.Object().Position() - start);
        car.Object().Destroy();
    }
    EXPECT_LT(glm::distance(ends[0], ends[1]), 1.5f); // of 100: a frame's way
    EXPECT_LT(glm::distance(ends[0], ends[2]), 1.5f);
}

TEST(Driving, TheHandbrakeStartsASlideThatCanBeCaught)
{
    MakeGround();
    CarController& car = MakeCar("car24", {0, 0.5f, 0});
    Push(car, 70);
    RunFor(1, [&](float) { car.inputs = {.throttle = car.Speed() < 70 ? 1.0f : 0.1f}; });
    float widest = 0, slidFor = 0;
    RunFor(6, [&](float time) {
        const Vec3 velocity = car.Object().DirectionToLocal(car.Get<Body>()->Velocity());
        const float sliding = glm::degrees(std::atan2(velocity.x, velocity.z));
        if (time < 0.6f)
            car.inputs = {.throttle = 0.3f, .steering = 1, .handbrake = time > 0.2f ? 1.0f : 0.0f};
        else if (time < 2.5f) // on the throttle, the wheel turned into the slide
            car.inputs = {.throttle = 0.8f, .steering = std::clamp((35 + sliding) / 40, -1.0f, 1.0f)};
        else
            car.inputs = {.steering = std::clamp(sliding / 15, -1.0f, 1.0f)};
        widest = std::max(widest, std::abs(sliding));
        slidFor += car.IsDrifting() && car.Speed() > 45 ? 0.02f : 0;
    });
    EXPECT_GT(widest, 20);
    EXPECT_LT(widest, 80);
    EXPECT_GT(slidFor, 0.7f);
    const Vec3 velocity = car.Object().DirectionToLocal(car.Get<Body>()->Velocity());
    EXPECT_GT(velocity.z, 3);
    EXPECT_LT(std::abs(velocity.x), 0.1f * velocity.z);
}

TEST(Driving, ThePlayersKeysNeitherSpinNorFlipIt)
{
    MakeGround();
    for (const char* name : {"car5", "car24", "car87"}) { // front wheels, rear wheels, and 544 kW on those
        SCOPED_TRACE(name);
        CarController& car = MakeCar(name, {0, 0.5f, 0});
        car.isDrivenFromOutside = false;
        PlayerCar::Register(car);
        Push(car, 100);
        Input::FeedKey(Key::W, true);
        float widest = 0, tilt = 0;
        RunFor(4, [&](float time) { // to the left, to the right, and straight on
            Input::FeedKey(Key::A, time > 0.5f && time < 1.1f);
            Input::FeedKey(Key::D, time > 1.1f && time < 1.9f);
            const Vec3 velocity = car.Object().DirectionToLocal(car.Get<Body>()->Velocity());
            widest = std::max(widest, std::abs(velocity.x / velocity.z));
            tilt = std::max(tilt, Space::AngleBetween(car.Object().Up(), Space::Up));
        });
        EXPECT_LT(widest, 0.25f);
        EXPECT_LT(tilt, 8);
        Input::FeedKey(Key::W, false);
        Input::FeedKey(Key::S, true); // brakes, and leads backwards after the stop
        RunFor(7, [](float) {});
        Input::FeedKey(Key::S, false);
        EXPECT_LT(car.Speed(), -4);
        car.Object().Destroy();
    }
}

TEST(Driving, WithoutControlItBrakesWhateverItIsTold)
{
    MakeGround();
    CarController& car = MakeCar("car5", {0, 0.5f, 0});
    Push(car, 50);
    car.canControl = false;
    car.inputs = {.throttle = 1};
    car.overridingInputs = CarInputs{.throttle = 1};
    RunFor(1, [](float) {});
    EXPECT_NEAR(car.Speed(), 50 - 4.5f * 3.6f, 4);
}

TEST(Driving, ANeutralEngineFollowsThePedalAndKeepsItsRevsAtTheStart)
{
    MakeGround();
    CarController& car = MakeCar("car24", {0, 0.5f, 0});
    car.gearbox.isNeutral = true;
    const float wanted = 0.6f * car.maxEngineRPM;
    RunFor(4, [&](float) { car.inputs = {.throttle = car.EngineRPM() < wanted ? 1.0f : 0.0f}; });
    EXPECT_NEAR(car.EngineRPM(), wanted, 100);
    const float before = car.EngineRPM();
    car.gearbox.isNeutral = false;
    car.inputs = {.throttle = 1};
    Loop::RunFrame(0.02);
    EXPECT_NEAR(car.EngineRPM(), before, 100);
    car.isAutomatic = false;
    car.gearbox.index = 0;
    RunFor(12, [](float) {});
    EXPECT_GT(car.EngineRPM(), car.maxEngineRPM - 250);
}

TEST(Driving, AParkedCarSwitchesItsMachineryOff)
{
    MakeGround();
    CarController& car = MakeCar("car5", {0, 0.5f, 0});
    const WheelCollider* wheel = car.Object().GetBelow<WheelCollider>();
    CarLight* lamp = car.Object().GetBelow<CarLight>(true);
    RunFor(0.1f, [](float) {});
    lamp->SetEnabled(false); // stays as it was
    car.SetEnabled(false);
    RunFor(0.1f, [](float) {});
    EXPECT_TRUE(wheel->IsEnabled()); // it rolls still, as on a hook
    car.Get<Body>()->SetKinematic(true);
    RunFor(0.1f, [](float) {});
    EXPECT_FALSE(wheel->IsEnabled());
    car.Get<Body>()->SetKinematic(false);
    RunFor(0.1f, [](float) {});
    EXPECT_TRUE(wheel->IsEnabled());
    EXPECT_FALSE(lamp->IsEnabled());
}

TEST(Driving, ItsBeamLightsTheRoadWhileSomebodyDrives)
{
    MakeGround();
    const auto beam = [](const char* name) { return ShaderGlobals::Get(PropertyId(name)).vector; };
    SceneObject::Create("headlights")->Add<PlayerHeadlights>();
    CarController& car = MakeCar("car5", {0, 0.5f, 0});
    PlayerCar::Register(car);
    RunFor(0.5f, [](float) {});
    EXPECT_EQ(beam("_HeadlightColor").x, 0);
    car.areLowBeamsOn = car.areHighBeamsOn = true; // the stronger counts
    RunFor(0.5f, [](float) {});
    EXPECT_NEAR(beam("_HeadlightColor").x, 2.1f, 0.01f);
    EXPECT_NEAR(beam("_HeadlightPos").w, 60, 0.01f);
    EXPECT_GT(beam("_HeadlightPos").z, 1.5f);
    EXPECT_LT(beam("_HeadlightDir").y, 0);
    PlayerCar::Deregister();
    RunFor(0.5f, [](float) {});
    EXPECT_EQ(beam("_HeadlightColor").x, 0);
}

TEST(Driving, ItTowsAnotherCar)
{
    MakeGround();
    CarController& truck = MakeCar("car9", {0, 0.5f, 0});
    CarController& towed = MakeCar("car5", {0, 0.5f, -5});
    towed.canControl = false; // it rolls all the same
    auto* trailer = towed.Object().Add<CarTrailer>();
    trailer->AttachTo(truck);
    RunFor(8, [&](float) { truck.inputs = {.throttle = 0.8f, .steering = 0.15f}; });
    EXPECT_GT(truck.Speed(), 25);
    EXPECT_NEAR(glm::distance(truck.Object().Position(), towed.Object().Position()), 5, 0.5f);
    trailer->Detach();
    RunFor(3, [](float) {});
    EXPECT_GT(glm::distance(truck.Object().Position(), towed.Object().Position()), 8);

    trailer->AttachTo(truck);
    RunFor(1, [](float) {});
    truck.Object().Destroy();
    towed.canControl = true;
    RunFor(5, [&](float) { towed.inputs = {.throttle = 1}; });
    EXPECT_GT(towed.Speed(), 25) << "it hangs on a truck that has gone";
}

namespace {

class Shifter final : public Component {
    MEMBERS_BY_NAME

public:
    int ended = 0;
    Routine Shift(Ref<CarController> car)
    {
        co_await car->ChangeGear(-1);
        ++ended;
    }
};

}

KIND(Shifter, Component) {}

TEST(Driving, ItsCameraLooksOverTheRoofWhereThereIsNoRoomBehind)
{
    MakeGround();
    CarController& car = MakeCar("car5", {0, 0.6f, 0});
    SceneObject* wall = SceneObject::CreateTemplate("wall");
    wall->Add<BoxCollider>()->size = {20, 20, 1};
    SceneObject* eyes = SceneObject::Create("Eyes");
    eyes->Add<Camera>();
    eyes->Add<DrivingCamera>()->SetTarget(&car);
    for (const float behind : {20.0f, 5.0f, 3.2f, 2.8f}) {
        SceneObject* standing = wall->Instantiate({0, 10, -behind}, Quat(1, 0, 0, 0));
        RunFor(2, [](float) {});
        const Vec3 seen = eyes->Position() - car.Object().Position();
        EXPECT_GT(seen.z, -behind + 0.5f) << "the wall is " << behind << " m behind";
        EXPECT_TRUE(seen.z < -2.3f || seen.y > 1.6f) << seen.y << " up, " << seen.z << " ahead";
        standing->Destroy();
    }
    wall->Get<BoxCollider>()->size = {0.3f, 20, 0.3f};
    wall->Instantiate({0, 10, -3.2f}, Quat(1, 0, 0, 0));
    RunFor(2, [](float) {});
    EXPECT_LT(eyes->Position().y - car.Object().Position().y, 2.5f) << "it climbs a lamp post";
}

TEST(Driving, BushesGiveWayToACarAndNotToItsWheels)
{
    MakeGround();
    CarController& car = MakeCar("car5", {0, 0.5f, 0});
    SceneObject* bush = SceneObject::CreateTemplate("bush");
    bush->SetLayer(Layers::Soft);
    bush->Add<BoxCollider>()->size = {3, 0.9f, 1};
    bush->Instantiate({0, 0.45f, 8}, Quat(1, 0, 0, 0));
    RunFor(1, [](float) {});
    Push(car, 40);
    float highest = 0;
    RunFor(2, [&](float) { highest = std::max(highest, car.Object().Position().y); });
    EXPECT_GT(car.Object().Position().z, 15);
    EXPECT_LT(highest, 0.6f) << "it jumps over";
}

TEST(Driving, AGearChangeEndsWithItsCar)
{
    MakeGround();
    auto* shifter = SceneObject::Create("shifter")->Add<Shifter>();
    for (int way = 0; way < 3; ++way) {
        CarController& car = MakeCar("car5", {float(way) * 10, 0.5f, 0});
        RunFor(0.1f, [](float) {});
        shifter->StartRoutine(shifter->Shift(&car));
        Loop::RunFrame(0.02);
        EXPECT_EQ(shifter->ended, way);
        if (way == 1)
            car.SetEnabled(false);
        else if (way == 2)
            car.Object().Destroy();
        RunFor(0.4f, [](float) {});
        EXPECT_EQ(shifter->ended, way + 1);
    }
}

TEST(Driving, SurvivesInputsThatAreNone)
{
    MakeGround();
    CarController& car = MakeCar("car24", {0, 0.5f, 0});
    for (const float bad : {std::nanf(""), INFINITY, -1e30f, 1e30f}) {
        car.inputs = {bad, bad, bad, bad, bad, bad};
        RunFor(0.5f, [](float) {});
    }
    car.inputs = {.throttle = 1};
    RunFor(5, [](float) {});
    EXPECT_GT(car.Speed(), 40);
    EXPECT_LT(car.EngineRPM(), car.maxEngineRPM + 1);
}

TEST(Driving, TheDriverChoosesHowItShifts)
{
    MakeGround();
    CarController& car = MakeCar("car24", {0, 0.5f, 0});
    auto& modes = *car.Get<RCCExtensions::RCC_CarModes>();
    car.maxEngineRPM = 7000;
    Loop::RunFrame(0.02);
    EXPECT_EQ(modes.CurrentMode().name, "Sport");
    EXPECT_FLOAT_EQ(car.shiftUpRevs, 6900);
    EXPECT_FLOAT_EQ(car.shiftDownRevs, 4200);
    modes.NextMode();
    EXPECT_EQ(modes.CurrentMode().name, "Normal");
    EXPECT_FLOAT_EQ(car.shiftUpRevs, 3500);
    EXPECT_FLOAT_EQ(car.shiftDownRevs, 2100);

    // Calm with half the pedal, and nearly all it has with the whole.
    const auto highestRevs = [&](float throttle) {
        Push(car, 30);
        float highest = 0;
        RunFor(8, [&](float time) {
            car.inputs = {.throttle = throttle};
            highest = time > 2 ? std::max(highest, car.EngineRPM()) : 0;
        });
        return highest;
    };
    EXPECT_LT(highestRevs(0.5f), 4000);
    EXPECT_GT(highestRevs(1), 5000);
}

TEST(Driving, SlidingTyresMarkTheRoad)
{
    MakeGround();
    CarController& car = MakeCar("car24", {0, 0.5f, 0});
    const auto marksAfter = [&](const CarInputs& inputs) {
        Push(car, 60);
        RunFor(1.5f, [&](float) { car.inputs = {.throttle = 0.2f}; }); // until the right gear is in
        const size_t before = TyreMarks::OfScene().Count();
        RunFor(2, [&](float) { car.inputs = inputs; });
        return TyreMarks::OfScene().Count() - before;
    };
    EXPECT_EQ(marksAfter({.throttle = 0.2f}), 0u);
    EXPECT_GT(marksAfter({.steering = 1, .handbrake = 1}), 20u);
    for (int i = 0; i < 30; ++i)
        marksAfter({.steering = 1, .handbrake = 1});
    EXPECT_EQ(TyreMarks::OfScene().Count(), TyreMarks::Most); // the oldest have made room
}
