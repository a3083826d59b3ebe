// Cars stand where the player can reach them, or are put there.
#include "state/cars/CarSafety.h"
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/NavObstacle.h"
#include "engine/physics/Body.h"
#include "engine/physics/WheelCollider.h"
#include "engine/prefs/Prefs.h"
#include "hud/GameCanvas.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarExhaust.h"
#include "packages/vehicle/CarLight.h"
#include "packages/vehicle/PlayerCar.h"
#include "play/Play.h"
#include "player/HeroPlayerScript.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarFootprint.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarNavMeshObstacle.h"
#include "state/cars/CarParkedMode.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

using namespace Hearthforge;

static SceneObject& ParkedCar(const Vec3& position, const Quat& rotation = Quat(1, 0, 0, 0))
{
    SceneObject& car = *CarLoader::Instantiate("car3", position, rotation);
    car.Get<CarCustomization>()->CarPrefId = "car3_1";
    car.Get<CarInfoRandomizer>()->isPurchased = true;
    car.Get<CarController>()->SetEnabled(false);
    car.Get<Body>()->SetKinematic(true);
    return car;
}

static CarCustomization& LookOf(SceneObject& car)
{
    return *car.Get<CarCustomization>();
}

static SceneObject* MakeBox(const Vec3& position, const Vec3& size)
{
    SceneObject* box = SceneObject::CreateTemplate("box");
    box->Add<BoxCollider>()->size = size;
    return box->Instantiate(position, Quat(1, 0, 0, 0));
}

TEST(CarPlaces, AreKeptOnlyWhereACarCanStay)
{
    Play play("TestGround");
    SceneObject& car = ParkedCar({6, 0.62f, 6});
    car.SetRotation(Space::FromEuler({0, 40, 45}));
    LookOf(car).SavePos();
    EXPECT_FALSE(LookOf(car).LoadPos()) << "it lay on its side";
    car.SetRotation(Space::Yaw(40));
    LookOf(car).SavePos();

    car.SetPositionAndRotation({0, 5, 0}, Quat(1, 0, 0, 0));
    EXPECT_TRUE(LookOf(car).LoadPos());
    EXPECT_LT(glm::distance(car.Position(), Vec3(6, 0.64f, 6)), 0.03f);
    EXPECT_NEAR(Space::ToEuler(car.Rotation()).y, 40, 0.01f);

    Prefs::SetFloat("PlayerTransform_car3_1_PosY", 50);
    EXPECT_TRUE(LookOf(car).LoadPos());
    EXPECT_NEAR(car.Position().y, 0.64f, 0.03f);
    Prefs::SetFloat("PlayerTransform_car3_1_PosY", 70);
    EXPECT_FALSE(LookOf(car).LoadPos()) << "too far above the ground";
    Prefs::SetFloat("PlayerTransform_car3_1_PosY", 1);
    Prefs::Delete("PlayerTransform_car3_1_RotZ");
    EXPECT_FALSE(LookOf(car).LoadPos());
    EXPECT_NEAR(car.Position().y, 0.64f, 0.03f);

    const Bounds map = CarSafety::MapBounds();
    EXPECT_TRUE(CarSafety::IsInsideMap({0, 5000, 0}));
    EXPECT_FALSE(CarSafety::IsInsideMap({0, map.min.y - 1, 0}));
    EXPECT_FALSE(CarSafety::IsInsideMap({0, NAN, 0}));
}

TEST(CarPlaces, AreWatched)
{
    Play play("TestGround");
    Log::Capture log;
    SceneObject* showroom = SceneObject::Create("Showroom");
    showroom->SetPosition({15, 0.62f, -3});
    showroom->Add<ShowroomParkingSpots>();
    SceneObject& car = ParkedCar({6, 0.62f, 6});
    play.RunFor(4.5f);
    EXPECT_FALSE(log.Contains("CarSafety"));

    car.SetPosition({6, 9, 6});
    play.RunFor(2); // seen once
    EXPECT_FALSE(log.Contains("CarSafety"));
    play.RunFor(2);
    EXPECT_TRUE(log.Contains("CarSafety: Floating -> car3"));
    EXPECT_NEAR(car.Position().y, 0.64f, 0.03f);
    EXPECT_NEAR(Prefs::GetFloat("PlayerTransform_car3_1_PosX"), 6, 0.01f);

    car.SetPosition({6, 9, 6});
    const std::pair<const char*, std::function<void(bool)>> exempt[] = {
        {"driven", [&](bool on) { car.Get<CarInfoRandomizer>()->isInCar = on; }},
        {"moved by code", [&](bool on) { LookOf(car).isProgrammaticMove = on; }},
        {"carried", [&](bool on) { car.SetParent(on ? SceneObject::Create("lift") : nullptr); }},
    };
    for (const auto& [why, set] : exempt) {
        set(true);
        play.RunFor(4.5f);
        EXPECT_NEAR(car.Position().y, 9, 0.01f) << why;
        set(false);
    }

    car.SetPositionAndRotation({6, 1.4f, 6}, Space::FromEuler({0, 0, 30})); // left as it leant on something
    play.RunFor(4.5f);
    EXPECT_NEAR(car.Position().y, 0.64f, 0.03f);

    car.SetPositionAndRotation({6, 1, 6}, Space::FromEuler({0, 0, 90}));
    play.RunFor(4.5f);
    EXPECT_TRUE(log.Contains("CarSafety: Flipped"));
    EXPECT_GT(car.Up().y, 0.99f);

    car.SetPosition({6, -500, 6});
    play.RunFor(2.1f);
    EXPECT_TRUE(log.Contains("CarSafety: OutOfMap -> car3"));
    EXPECT_NEAR(car.Position().x, 15, 0.01f);

    // Those of others are taken away, unless the player sits in one.
    const Ref<SceneObject> borrowed = &ParkedCar({-6, -500, 6}), lost = &ParkedCar({-6, -500, 12});
    for (const Ref<SceneObject> each : {borrowed, lost})
        each->Get<CarInfoRandomizer>()->isPurchased = false;
    borrowed->Get<CarInfoRandomizer>()->isInCar = true;
    PlayerCar::Register(*borrowed->Get<CarController>());
    play.RunFor(0.2f);
    EXPECT_TRUE(borrowed && borrowed->Position().y > 0) << "he looks at the town from below";
    play.RunFor(2);
    EXPECT_TRUE(borrowed);
    EXPECT_FALSE(lost);
}

TEST(CarPlaces, AreWalkedAround)
{
    Play play("TestGround");
    SceneObject* car = MakeBox({3, 2, 1}, {2, 1, 4});
    car->SetRotation(Space::Yaw(30));
    car->Get<BoxCollider>()->center = {0, 0.5f, 0};
    CarNavMeshObstacle::Ensure(*car);
    play.RunFor(0.1f);
    const NavObstacle& obstacle = *car->Get<NavObstacle>();
    EXPECT_LT(glm::distance(obstacle.center, Vec3(0, -0.25f, 0)), 0.001f);
    EXPECT_LT(glm::distance(obstacle.size, Vec3(2.2f, 2.5f, 4.2f)), 0.001f);

    CapsuleCollider* capsule = car->Add<CapsuleCollider>();
    capsule->axis = 2;
    capsule->height = 3;
    EXPECT_EQ(CarFootprint::TryGetColliderLocalBounds(*capsule)->HalfSize(), Vec3(0.5f, 0.5f, 1.5f));
    EXPECT_EQ(CarFootprint::GetLocalBounds(*SceneObject::Create("nothing")), CarFootprint::Default);
}

TEST(CarPlaces, LeaveAParkedCarsMachineryOff)
{
    Play play("TestGround");
    SceneObject& car = ParkedCar({6, 0.62f, 6});
    CarLight& broken = *car.GetBelow<CarLight>();
    CarExhaust& exhaust = *car.GetBelow<CarExhaust>();
    WheelCollider& wheel = *car.GetBelow<WheelCollider>();
    broken.SetEnabled(false);
    play.RunFor(0.1f);
    EXPECT_TRUE(car.Get<CarParkedMode>()->IsParked());
    EXPECT_FALSE(exhaust.IsEnabled() || wheel.IsEnabled());
    car.Get<Body>()->SetKinematic(false); // pushed
    play.RunFor(0.1f);
    EXPECT_FALSE(car.Get<CarParkedMode>()->IsParked());
    EXPECT_TRUE(exhaust.IsEnabled() && wheel.IsEnabled());
    EXPECT_FALSE(broken.IsEnabled());
}

// Far from any road.
static const Vec3 Field(-330, 10.9f, 250);

static SceneObject& DriveOn(Play& play, const Vec3& place)
{
    CarLoader::LoadSync("car3_1");
    const ShowroomParkingSpots& showroom = *ShowroomParkingSpots::instance;
    EXPECT_TRUE(play.WaitUntil([&] { return !showroom.GetOwnedCars().empty(); }, 10));
    SceneObject& car = *showroom.GetOwnedCars()[0];
    GameCanvas::Instance->CurrentSelectedCar = &car;
    GameCanvas::Instance->EnterCar();
    play.RunFor(1);
    car.SetPositionAndRotation(place, Quat(1, 0, 0, 0));
    return car;
}

static const Play::Save OwnerOfACar{
    {"CarsSold", 1}, {"DayTime", 36000}, {"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}};

TEST(CarPlaces, LetNobodyOutBehindAWall)
{
    Play play("Gameplay", OwnerOfACar);
    const SceneObject& car = DriveOn(play, Field);
    MakeBox(Field + Vec3(-1.2f, 0, 0), {0.2f, 3, 8});
    GameCanvas::Instance->ExitCar();
    play.RunFor(0.5f);
    EXPECT_GT(car.PointToLocal(HeroPlayerScript::Instance->Object().Position()).x, 1);
}

TEST(CarPlaces, LetADriverOutBetweenOtherCarsAndAboveTheGround)
{
    Play play("Gameplay", OwnerOfACar);
    SceneObject& car = DriveOn(play, Field);
    play.RunFor(1);
    const float height = car.Position().y;
    car.SetPosition(car.Position() - Vec3(0, 0.95f, 0)); // as a hard hit may press it
    play.RunFor(0.5f);
    EXPECT_NEAR(car.Position().y, height, 0.3f);

    for (const Vec3& place : {Vec3(-2.2f, 0, 0), Vec3(2.2f, 0, 0), Vec3(0, 0, -5), Vec3(0, 0, 5)})
        ParkedCar(car.PointToWorld(place), car.Rotation());
    GameCanvas::Instance->ExitCar();
    play.RunFor(0.5f);
    const Vec3 he = HeroPlayerScript::Instance->Object().Position();
    EXPECT_LT(glm::distance(he, car.Position()), 9);
    EXPECT_TRUE(HeroPlayerScript::RoomAt(he)) << "he stands in another car";
}

// Four walls around it; his way leads against the nearest lane.
TEST(CarPlaces, LetADriverOutWhoIsShutIn)
{
    Play play("Gameplay", OwnerOfACar);
    SceneObject& car = DriveOn(play, Field);
    for (const float side : {0.0f, 90.0f, 180.0f, 270.0f})
        MakeBox(Field + Space::Yaw(side) * Vec3(0, 0, 9),
                side == 0 || side == 180 ? Vec3(19, 4, 1) : Vec3(1, 4, 19));

    CarController& controller = *car.Get<CarController>();
    const auto isOffered = [] { return Find::Object("Righting")->FindChild("Button")->IsActive(); };
    for (int i = 0; i < 20 && !isOffered(); ++i) {
        controller.overridingInputs = i % 2 ? CarInputs{.brake = 0.5f} : CarInputs{.throttle = 0.5f};
        play.RunFor(3);
    }
    controller.overridingInputs = CarInputs{};
    const auto roads = Content::Load<RoadNetwork>("RoadNetwork");
    const RoadNetwork::Place nearest = roads->Nearest(car.Position());
    const Pose lane = roads->PoseAt(nearest.lane, nearest.along);
    const Vec3 against = lane.rotation * -Space::Forward;
    WorldMapRoute::instance->SetRoute(lane.position + against * 70.0f, "");
    play.PressKey(Key::T);
    play.RunFor(1);
    EXPECT_FALSE(isOffered());
    EXPECT_LT(roads->Nearest(car.Position()).away, 1);
    EXPECT_GT(glm::dot(car.Forward(), against), 0.9f);
    EXPECT_TRUE(CarSafety::IsUpright(car, 10));
}
