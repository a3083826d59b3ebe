// Through the town as a player goes: on foot to every place, at the wheel along every road.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "hud/GameCanvas.h"
#include "market/AuctionSpot.h"
#include "minigames/MiniGameSpot.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/traffic/TrafficManager.h"
#include "packages/traffic/TrafficVehicle.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "play/Driver.h"
#include "play/Play.h"
#include "play/Walker.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarLoader.h"
#include "town/BusStop.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "world/DayNightManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <utility>

using namespace Hearthforge;

namespace {

const Play::Save Begun{{"CarsSold", 1},
                       {"Money", 36000},
                       {"PlayerLevel", 0},
                       {"GarageTuningUnlocked", 1},
                       {"TrafficEnabled", 1}};

float Apart(const Vec3& a, const Vec3& b)
{
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

class Journey : public testing::Test {
protected:
    Play play{"Gameplay", Begun};
    GameCanvas& hud = *GameCanvas::Instance;
    std::shared_ptr<const RoadNetwork> roads = Content::Load<RoadNetwork>("RoadNetwork");

    static Vec3 Position() { return HeroPlayerScript::Instance->Object().Position(); }
    RoadNetwork::Place Home() const { return roads->Nearest(Position()); }

    // It is about the ways: he takes no bus, whose stops open the map, and part in nothing.
    static void StayOnFoot()
    {
        TrafficManager::Instance->Object().SetActive(false);
        WorldMap::instance->fullScreen = {};
        AuctionSpot::instance->Object().SetActive(false);
        for (const MiniGameSpot* race : Find::All<MiniGameSpot>())
            race->Object().SetActive(false);
        AdvancedGameManager::Instance->HungrinessActive = false;
    }

    // On the road before the dealership, where the player gets in.
    CarController& GetIn(const RoadNetwork::Place& from)
    {
        play.RunFor(3); // until his eyes are open
        const Pose pose = roads->PoseAt(from.lane, from.along);
        EXPECT_TRUE(play.WaitUntil(
            [&] {
                return std::ranges::none_of(TrafficManager::Instance->vehicles, [&](const auto& other) {
                    return other->Object().IsActive() &&
                           Apart(other->Object().Position(), pose.position) < 20;
                });
            },
            60));
        SceneObject* car =
            Content::Template("car5")->Instantiate(pose.position + Vec3(0, 0.6f, 0), pose.rotation);
        play.RunFor(0.1f);
        hud.CurrentSelectedCar = car;
        hud.Show_Panel_CarOptions();
        play.RunFor(0.5f); // until the panel has grown
        EXPECT_TRUE(play.Press("EnterCar"));
        play.RunFor(1.5f);
        EXPECT_EQ(CarController::ActivePlayerCar.Get(), car->Get<CarController>());
        return *car->Get<CarController>();
    }
};

}

TEST_F(Journey, OnFootToEveryPlace)
{
    play.RunFor(0.5f);
    StayOnFoot();
    Walker walker(play);
    FirstPersonController::Instance->MoveSpeed = 8; // he hurries
    std::vector<const SceneObject*> places;
    for (const WorldMapIcon* icon : Find::All<WorldMapIcon>())
        places.push_back(&icon->Object());
    ASSERT_GE(places.size(), 14u);
    while (!places.empty()) {
        const auto next = std::ranges::min_element(
            places, {}, [](const SceneObject* each) { return Apart(each->Position(), Position()); });
        const SceneObject& place = **next;
        places.erase(next);
        SCOPED_TRACE(place.Name());
        const bool arrives = walker.GoTo(place.Position());
        EXPECT_TRUE(arrives) << "stuck at " << Position().x << ", " << Position().y << ", " << Position().z;
    }
}

// He looks at the place and holds forward. What stops him on the way stands before his eyes, not below.
TEST_F(Journey, StraightFromEachStop)
{
    constexpr float Near = 3, Around = 10, EyeLevel = 1.5f, Longest = 40;
    play.RunFor(3); // until his eyes are open
    StayOnFoot();
    for (const BusStop* stop : Find::All<BusStop>()) {
        if (!stop->Object().Name().ends_with("Exit"))
            continue;
        const Vec3 place = stop->LookAtTarget->Position();
        std::vector<Vec3> starts{stop->Object().Position()};
        for (float side = 0; side < 360; side += 60)
            if (const auto feet = HeroPlayerScript::RoomAt(
                    stop->Object().PointToWorld(Space::Yaw(side) * Vec3(0, 0, Around))))
                starts.push_back(*feet);
        for (const Vec3& start : starts) {
            HeroPlayerScript::Instance->StandAt(start, 0);
            DayNightManager::Instance->time = 10 * 3600; // no bills come
            float standsFor = 0;
            Vec3 last = Position();
            play.HoldStick({0, 1});
            play.WaitUntil(
                [&] {
                    CameraScript::Instance->SetYawPitch(Space::YawTowards(place - Position()), 0);
                    const Vec3 before = std::exchange(last, Position());
                    standsFor = Apart(before, last) > 0.02f ? 0 : standsFor + Play::Frame;
                    return standsFor > 2 || Apart(Position(), place) < Near;
                },
                Longest);
            play.HoldStick({0, 0});
            const Vec3 way = glm::normalize(Vec3(place.x - last.x, 0, place.z - last.z));
            RayHit wall;
            EXPECT_TRUE(Apart(last, place) < Near ||
                        Physics::SphereCast(last + Vec3(0, EyeLevel, 0), 0.3f, way, 1.5f, wall))
                << stop->Object().Name() << " from " << start.x << ", " << start.z << ": stands at " << last.x
                << ", " << last.z;
        }
    }
}

TEST_F(Journey, AtTheWheelAlongEveryRoad)
{
    const RoadNetwork::Place home = Home();
    std::set<int32_t> left;
    for (int32_t lane = 0; lane < int32_t(roads->lanes.size()); ++lane)
        left.insert(lane);
    std::vector<int32_t> tour{home.lane};
    while (!left.empty()) {
        std::vector<int32_t> nearest;
        for (const int32_t lane : left) {
            const std::vector<int32_t> route = roads->Route({tour.back(), 1000}, {lane, 0});
            if (nearest.empty() || route.size() < nearest.size())
                nearest = route;
        }
        tour.insert(tour.end(), nearest.begin() + 1, nearest.end());
        for (const int32_t lane : nearest)
            left.erase(lane);
    }
    CarController& car = GetIn(home);
    TrafficManager::Instance->Object().SetActive(false); // this is about the roads
    Driver driver(play, car);
    EXPECT_TRUE(driver.Follow(tour, home.along)) << driver.trouble;
}

class JourneyByHour : public Journey, public testing::WithParamInterface<float> {};

INSTANTIATE_TEST_SUITE_P(ByDayAndByNight, JourneyByHour, testing::Values(10.0f, 22.0f));

TEST_P(JourneyByHour, AmongTrafficToTheHarbourAndTheVillageAndBack)
{
    play.RunFor(Play::Frame);
    DayNightManager::Instance->time = GetParam() * 3600;
    const RoadNetwork::Place home = Home();
    std::vector<int32_t> way{home.lane};
    for (const Vec3& place : {Vec3(-330, 10, -330), Vec3(80, 10, -76), Position()}) {
        const std::vector<int32_t> route = roads->Route({way.back(), 1000}, roads->Nearest(place));
        way.insert(way.end(), route.begin() + 1, route.end());
    }
    CarController& car = GetIn(home);
    EXPECT_EQ(car.areLowBeamsOn, GetParam() > 20);
    Driver driver(play, car);
    ASSERT_TRUE(driver.Follow(way, home.along)) << driver.trouble;
    EXPECT_TRUE(play.Press("ExitCar"));
    play.RunFor(1);
    EXPECT_LT(Apart(Position(), car.Object().Position()), 3);
    EXPECT_NEAR(Position().y, car.Object().Position().y - 0.5f, 0.3f);
    EXPECT_TRUE(FirstPersonController::Instance->Grounded);
}
