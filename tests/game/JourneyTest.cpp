// Through the town as a player goes: on foot to every place, at the wheel along every road.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Body.h"
#include "hud/GameCanvas.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/traffic/TrafficManager.h"
#include "packages/traffic/TrafficVehicle.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "play/Play.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "state/CarLoader.h"
#include "town/WorldMapIcon.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <set>

using namespace Hearthforge;

namespace {

const Play::Save Begun{{"CarsSold", 1}, {"Money", 36000}, {"PlayerLevel", 0}, {"TrafficEnabled", 1}};

float Apart(const Vec3& a, const Vec3& b)
{
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

// A driver with eyes for the road alone: he knows how fast each bend can be taken, and steers at what lies
// ahead.
class Driver {
public:
    Driver(Play& newPlay, CarController& newCar) : play(newPlay), car(newCar) {}

    // To the end of the last lane, where he stops. False: he got stuck or left the road; `trouble` tells
    // where.
    bool Follow(const std::vector<int32_t>& lanes, float along)
    {
        PlanWay(lanes, along);
        float standsFor = 0;
        for (size_t at = 0; at + 2 < way.size();) {
            const Vec3 place = car.Object().Position();
            while (at + 2 < way.size() && Apart(way[at + 1], place) < Apart(way[at], place))
                ++at;
            Steer(at);
            play.RunFor(Play::Frame);
            standsFor = std::abs(car.Speed()) < 2 ? standsFor + Play::Frame : 0;
            const bool isLost = Apart(way[at], place) > 4 || std::abs(place.y - way[at].y) > 1.2f;
            if (isLost || standsFor > 60 || car.Object().Up().y < 0.8f) {
                trouble = fmt::format("{} at {:.0f}, {:.1f}, {:.0f}, bound for {:.0f}, {:.1f}, {:.0f}",
                                      isLost ? "off the road" : "stuck", place.x, place.y, place.z, way[at].x,
                                      way[at].y, way[at].z);
                return false;
            }
        }
        play.HoldStick({0, -1});
        const bool stops = play.WaitUntil([&] { return car.Speed() < 1; }, 5);
        play.HoldStick({0, 0});
        return stops;
    }

    std::string trouble;

private:
    static constexpr float Step = 2; // m

    void PlanWay(const std::vector<int32_t>& lanes, float along)
    {
        for (const int32_t lane : lanes) {
            const float length = roads->LengthOf(lane);
            for (; along < length; along += Step) {
                way.push_back(roads->PoseAt(lane, along).position);
                speeds.push_back(roads->lanes[size_t(lane)].speed / 3.6f);
            }
            along -= length;
        }
        speeds.back() = 0;
        constexpr float Sideways = 3, Braking = 3; // m/s2
        for (size_t i = 3; i + 3 < way.size(); ++i) {
            const float turn = glm::radians(Space::AngleBetween(way[i] - way[i - 3], way[i + 3] - way[i]));
            speeds[i] = std::min(speeds[i], std::sqrt(Sideways * 3 * Step / std::max(turn, 0.01f)));
        }
        for (size_t i = speeds.size() - 1; i-- > 0;)
            speeds[i] = std::min(speeds[i], std::sqrt(speeds[i + 1] * speeds[i + 1] + 2 * Braking * Step));
    }

    float SpeedBehindTraffic(float speed) const
    {
        float allowed = 100;
        if (!TrafficManager::Instance)
            return allowed;
        for (const Ref<TrafficVehicle>& other : TrafficManager::Instance->vehicles) {
            const Vec3 there = car.Object().PointToLocal(other->Object().Position());
            const bool isBefore =
                other->Object().IsActive() && there.z > 0 && std::abs(there.x) < 1.9f + there.z * 0.05f;
            if (isBefore && there.z < speed * speed / 5 + 14)
                allowed = std::min(allowed, std::max(there.z - 8, 0.0f) * 0.5f);
        }
        return allowed;
    }

    void Steer(size_t at)
    {
        const float speed = car.Speed() / 3.6f;
        const size_t ahead = std::min(at + size_t((4 + 0.5f * std::max(speed, 0.0f)) / Step), way.size() - 1);
        const Vec3 goal = car.Object().PointToLocal(way[ahead]);
        const float wheels =
            glm::degrees(std::atan(2 * 2.5f * goal.x / std::max(goal.x * goal.x + goal.z * goal.z, 1.0f)));
        const float missing = std::min(speeds[at], SpeedBehindTraffic(speed)) - speed;
        play.HoldStick({std::clamp(wheels / car.SteerAngleOverSpeed().At(std::abs(car.Speed())), -1.0f, 1.0f),
                        std::clamp(missing * 0.5f, -1.0f, 1.0f)});
    }

    Play& play;
    CarController& car;
    std::shared_ptr<const RoadNetwork> roads = Content::Load<RoadNetwork>("RoadNetwork");
    std::vector<Vec3> way;
    std::vector<float> speeds; // m/s, at which he gets round what comes
};

class Journey : public testing::Test {
protected:
    Play play{"Gameplay", Begun};
    GameCanvas& hud = *GameCanvas::Instance;
    std::shared_ptr<const RoadNetwork> roads = Content::Load<RoadNetwork>("RoadNetwork");

    static Vec3 Position() { return HeroPlayerScript::Instance->Object().Position(); }
    RoadNetwork::Place Home() const { return roads->Nearest(Position()); }

    // On the road before the dealership, where the player gets in.
    CarController& GetIn(const RoadNetwork::Place& from)
    {
        play.RunFor(3); // until his eyes are open
        const Pose pose = roads->PoseAt(from.lane, from.along);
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
    SceneObject& player = HeroPlayerScript::Instance->Object();
    FirstPersonController::Instance->MoveSpeed = 8; // he hurries
    player.Get<NavAgent>()->SetEnabled(false);      // the guide needn't make way for him
    SceneObject* guide = SceneObject::Create("Guide");
    guide->SetPosition(player.Position());
    NavAgent* agent = &*guide->Add<NavAgent>();
    agent->speed = 8;
    agent->acceleration = 30;
    std::vector<const SceneObject*> places;
    for (const WorldMapIcon* icon : Find::All<WorldMapIcon>())
        places.push_back(&icon->Object());
    ASSERT_GE(places.size(), 14u);
    while (!places.empty()) {
        const auto next = std::ranges::min_element(
            places, {}, [&](const SceneObject* each) { return Apart(each->Position(), player.Position()); });
        const SceneObject& place = **next;
        places.erase(next);
        SCOPED_TRACE(place.Name());
        agent->Warp(player.Position());
        const Vec3 goal = *Navigation::NearestPoint(place.Position(), 12);
        agent->SetDestination(goal);
        const bool arrives = play.WaitUntil(
            [&] {
                const Vec3 way = guide->Position() - player.Position();
                const float away = Apart(guide->Position(), player.Position());
                agent->SetStopped(away > 2.5f);
                if (away > 0.3f)
                    CameraScript::Instance->SetYawPitch(Space::YawTowards(way), 0);
                play.HoldStick({0, away > 1 ? 1.0f : 0.0f});
                const bool isThere = !agent->IsPathPending() && agent->HasArrived();
                return (isThere && away < 2.5f) || Apart(goal, player.Position()) < 2;
            },
            180);
        EXPECT_TRUE(arrives) << "stuck at " << player.Position().x << ", " << player.Position().y << ", "
                             << player.Position().z;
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
    TrafficManager::Instance->Object().SetActive(false); // this is about the roads
    Driver driver(play, GetIn(home));
    EXPECT_TRUE(driver.Follow(tour, home.along)) << driver.trouble;
}

TEST_F(Journey, ToTheHarbourAndTheVillageAndBackByNight)
{
    play.RunFor(Play::Frame);
    DayNightManager::Instance->time = 22 * 3600;
    const RoadNetwork::Place home = Home();
    std::vector<int32_t> way{home.lane};
    for (const Vec3& place : {Vec3(-330, 10, -330), Vec3(80, 10, -76), Position()}) {
        const std::vector<int32_t> route = roads->Route({way.back(), 1000}, roads->Nearest(place));
        way.insert(way.end(), route.begin() + 1, route.end());
    }
    CarController& car = GetIn(home);
    EXPECT_TRUE(car.areLowBeamsOn);
    Driver driver(play, car);
    ASSERT_TRUE(driver.Follow(way, home.along)) << driver.trouble;
    EXPECT_TRUE(play.Press("ExitCar"));
    play.RunFor(1);
    EXPECT_LT(Apart(Position(), car.Object().Position()), 3);
    EXPECT_NEAR(Position().y, car.Object().Position().y - 0.5f, 0.3f);
    EXPECT_TRUE(FirstPersonController::Instance->Grounded);
}
