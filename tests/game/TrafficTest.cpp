#include "engine/audio/AudioSource.h"
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/traffic/TrafficFlow.h"
#include "packages/traffic/TrafficManager.h"
#include "packages/traffic/TrafficVehicle.h"
#include "play/Play.h"
#include "town/TrafficStuckRecovery.h"
#include "ui/menus/PauseMenu.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

// An hour without the town itself, with more cars than the game ever has, on the lanes of the whole town.
constexpr size_t CarCount = 60;

TrafficFlow MakeTown(uint64_t seed)
{
    TrafficFlow flow(*Content::Load<RoadNetwork>("RoadNetwork"), CarCount, seed);
    Random random(seed);
    for (size_t i = 0; i < CarCount; ++i)
        for (bool isPlaced = false; !isPlaced;) {
            const int32_t lane = random.Below(int32_t(flow.Map().lanes.size()));
            const Lane& there = flow.Map().lanes[size_t(lane)];
            const float place = random.Between(3.0f, std::max(there.length - 3, 3.0f));
            isPlaced = !there.isTurn && flow.HasRoom(lane, place, 12);
            if (isPlaced)
                flow.Put(i, lane, place);
        }
    return flow;
}

bool DoTouch(const TrafficFlow& flow, const TrafficCar& one, const TrafficCar& other)
{
    const Pose first = flow.PoseOf(one), second = flow.PoseOf(other);
    if (glm::distance(first.position, second.position) > 6)
        return false;
    for (const float along : {-0.5f, -0.25f, 0.0f, 0.25f, 0.5f}) {
        const Vec3 point = second.position + second.rotation * Space::Forward * (along * other.length);
        const Vec3 place = glm::inverse(first.rotation) * (point - first.position);
        if (std::abs(place.x) < 1.1f && std::abs(place.z) < one.length / 2)
            return true;
    }
    return false;
}

}

TEST(Traffic, FlowsForAnHourWithoutAJamOrACrash)
{
    TrafficFlow flow = MakeTown(5);
    constexpr float Step = 0.05f;
    float longest = 0;
    int touching = 0;
    double driven = 0;
    std::vector<bool> isVisited(flow.Map().lanes.size());
    for (int step = 0; step < 3600 / Step; ++step) {
        flow.Step(Step);
        for (const TrafficCar& car : flow.cars) {
            longest = std::max(longest, car.standing);
            driven += double(car.speed) * Step;
            isVisited[size_t(car.way[1])] = true;
        }
        if (step % 10 == 0)
            for (size_t i = 0; i < CarCount; ++i)
                for (size_t k = 0; k < i; ++k)
                    touching += DoTouch(flow, flow.cars[i], flow.cars[k]);
    }
    EXPECT_LT(longest, 60) << "seconds that somebody stood";
    EXPECT_EQ(touching, 0);
    EXPECT_GT(driven / CarCount / 3600 * 3.6, 20) << "km/h on average";
    EXPECT_EQ(std::ranges::count(isVisited, false), 0) << "lanes that nobody drove";
}

// --- in the town -------------------------------------------------------------------------------------------

namespace {

struct DrivingCar {
    TrafficVehicle* vehicle = nullptr;
    Vec3 ahead{0}; // of it on its lane
};

// One that has a free road before it.
DrivingCar FindCar(float metres)
{
    const TrafficManager& traffic = *TrafficManager::Instance;
    for (const Ref<TrafficVehicle>& vehicle : traffic.vehicles) {
        const TrafficCar& car = traffic.Flow().cars[size_t(vehicle->index)];
        const Lane& lane = traffic.Flow().Map().lanes[size_t(std::max(car.way[1], 0))];
        const bool isFree = std::ranges::none_of(traffic.Flow().cars, [&](const TrafficCar& other) {
            return other.isOn && other.way[1] == car.way[1] && other.place > car.place;
        });
        if (car.isOn && !lane.isTurn && car.speed > 6 && lane.length - car.place > metres + 20 && isFree)
            return {vehicle.Get(), traffic.Flow().PointBefore(car, metres)};
    }
    return {};
}

}

TEST(Traffic, StopsForThePlayerAndGoesOn)
{
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    DrivingCar found;
    ASSERT_TRUE(play.WaitUntil([&] { return (found = FindCar(35)).vehicle != nullptr; }, 60));
    SceneObject& player = *Find::Tagged("Player");
    player.Get<CharacterMover>()->SetEnabled(false);
    player.SetPosition(found.ahead);
    player.Get<CharacterMover>()->SetEnabled(true);
    const TrafficCar& car = TrafficManager::Instance->Flow().cars[size_t(found.vehicle->index)];
    ASSERT_TRUE(play.WaitUntil([&] { return car.speed < 0.05f; }, 15));
    play.RunFor(3);
    const float gap = glm::distance(found.vehicle->Object().Position(), player.Position()) - car.length / 2;
    EXPECT_GT(gap, 0.8f);
    EXPECT_LT(gap, 5);
    EXPECT_LT(glm::distance(player.Position(), found.ahead), 1) << "it pushed him";
    const std::vector<AudioSource*> sounds = found.vehicle->Object().GetAllBelow<AudioSource>();
    const auto horn = std::ranges::find(sounds, Content::Load<AudioClip>("horn"), &AudioSource::clip);
    EXPECT_TRUE(play.WaitUntil([&] { return (*horn)->IsPlaying(); }, 5)) << "it doesn't hoot";

    player.Get<CharacterMover>()->SetEnabled(false);
    player.SetPosition(found.ahead + Vec3(0, 40, 0));
    play.LookAt(found.vehicle->Object().Position()); // whoever stood for so long goes as soon as nobody looks
    EXPECT_TRUE(play.WaitUntil([&] { return car.speed > 3; }, 10));
}

TEST(Traffic, GoesRoundACarThatIsParkedOnTheRoad)
{
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    DrivingCar found;
    ASSERT_TRUE(play.WaitUntil([&] { return (found = FindCar(75)).vehicle != nullptr; }, 60));
    const TrafficCar& car = TrafficManager::Instance->Flow().cars[size_t(found.vehicle->index)];
    const auto onWay = [&](float metres) {
        return TrafficManager::Instance->Flow().PointBefore(car, metres);
    };
    SceneObject* parked = SceneObject::Create("Parked");
    parked->SetPositionAndRotation(onWay(40) + Vec3(0, 0.9f, 0), Space::LookAlong(onWay(41) - onWay(40)));
    parked->Add<BoxCollider>()->size = {1.8f, 1.4f, 4.2f};
    parked->Add<Body>()->SetKinematic(true);
    bool hasTouched = false;
    EXPECT_TRUE(play.WaitUntil(
        [&] {
            hasTouched |= found.vehicle->IsPushedAside();
            return parked->PointToLocal(found.vehicle->Object().Position()).z > 12 && car.aside < 0.1f;
        },
        60));
    EXPECT_FALSE(hasTouched);
}

TEST(Traffic, GetsPastWhoeverStandsInACrossing)
{
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    DrivingCar found;
    ASSERT_TRUE(play.WaitUntil([&] { return (found = FindCar(40)).vehicle != nullptr; }, 60));
    const TrafficFlow& flow = TrafficManager::Instance->Flow();
    const TrafficCar& car = flow.cars[size_t(found.vehicle->index)];
    const int32_t beyond = car.way[3];
    const Lane& turn = flow.Map().lanes[size_t(car.way[2])];
    const float middle = turn.length / 2;
    SceneObject* waiting = SceneObject::Create("Waiting");
    waiting->SetPositionAndRotation(turn.At(middle) + Vec3(0, 0.9f, 0),
                                    Space::LookAlong(turn.At(middle - 1) - turn.At(middle)));
    waiting->Add<BoxCollider>()->size = {1.8f, 1.4f, 4.2f};
    waiting->Add<Body>()->SetKinematic(true);
    EXPECT_TRUE(play.WaitUntil([&] { return !car.isOn || (car.way[1] == beyond && car.place > 8); }, 240));
}

TEST(Traffic, ComesBackWhenItWasPushedAside)
{
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    DrivingCar found;
    ASSERT_TRUE(play.WaitUntil([&] { return (found = FindCar(20)).vehicle != nullptr; }, 60));
    Body& body = *found.vehicle->Get<Body>();
    body.AddImpulse(found.vehicle->Object().Right() * body.Mass() * 9.0f);
    EXPECT_TRUE(play.WaitUntil([&] { return found.vehicle->IsPushedAside(); }, 3));
    EXPECT_TRUE(play.WaitUntil([&] { return !found.vehicle->IsPushedAside(); }, 10));

    // A scene may hold a car still for a while.
    body.SetKinematic(true);
    play.RunFor(15);
    body.SetKinematic(false);
    const TrafficCar& car = TrafficManager::Instance->Flow().cars[size_t(found.vehicle->index)];
    EXPECT_TRUE(!car.isOn || play.WaitUntil([&] { return car.speed > 3; }, 40));
}

TEST(Traffic, KeepsRoundThePlayerWithItsBodiesOnTheRoad)
{
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    SceneObject& player = *Find::Tagged("Player");
    const TrafficManager& traffic = *TrafficManager::Instance;
    for (const Vec3& place : {player.Position(), Vec3(24, 10.3f, -71), Vec3(335, 10.3f, 154)}) {
        player.Get<CharacterMover>()->SetEnabled(false);
        player.SetPosition(place + Vec3(0, 30, 0));
        play.RunFor(90);
        int32_t near = 0;
        for (const Ref<TrafficVehicle>& vehicle : traffic.vehicles) {
            const TrafficCar& car = traffic.Flow().cars[size_t(vehicle->index)];
            if (!car.isOn || vehicle->IsPushedAside())
                continue;
            near += glm::distance(vehicle->Object().Position(), place) < 330;
            EXPECT_LT(glm::distance(vehicle->Object().Position(), traffic.Flow().PoseOf(car).position), 1.5f);
            EXPECT_LT(car.standing, 60);
        }
        EXPECT_GE(near, 8);
    }
}

TEST(Traffic, DrawsNoWheelsOfTheirOwnOnCarsFarAway)
{
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    play.RunFor(6);
    int wheels = 0;
    for (const Ref<TrafficVehicle>& vehicle : TrafficManager::Instance->vehicles)
        for (const MeshRenderer* renderer : vehicle->Object().GetAllBelow<MeshRenderer>(true))
            if (renderer->Object().Name() == "wheel") {
                ++wheels;
                ASSERT_TRUE(renderer->detailOf && !renderer->detailOf->levels.empty());
            }
    EXPECT_GT(wheels, 0);
}

// The player has left his car across the mouth of a street, and looks on.
TEST(Traffic, NeverStandsForGood)
{
    struct Mouth {
        Vec3 place;
        float yaw;
    };
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    const TrafficManager& traffic = *TrafficManager::Instance;
    SceneObject& player = *Find::Tagged("Player");
    player.Get<CharacterMover>()->SetEnabled(false);
    SceneObject* parked = SceneObject::Create("Parked");
    parked->Add<BoxCollider>()->size = {1.8f, 1.4f, 4.2f};
    parked->Add<Body>()->SetKinematic(true);

    for (const Mouth& mouth :
         {Mouth{{12, 10.8f, 143}, 90}, Mouth{{205, 10.8f, 150}, 0}, Mouth{{15, 10.8f, -76}, 0},
          Mouth{{14, 10.8f, 64}, 0}, Mouth{{12, 10.8f, -73}, 90}, Mouth{{212, 10.8f, 61}, 90}}) {
        const auto isThere = [&](const Ref<TrafficVehicle>& vehicle) {
            return glm::distance(vehicle->Object().Position(), mouth.place) < 6;
        };
        player.SetPosition(mouth.place + Vec3(-8, 2, -14));
        ASSERT_TRUE(play.WaitUntil([&] { return std::ranges::none_of(traffic.vehicles, isThere); }, 60));
        parked->SetPositionAndRotation(mouth.place, Space::Yaw(mouth.yaw));
        play.LookAt(mouth.place);
        std::vector<Vec3> last(traffic.vehicles.size());
        std::vector<int32_t> still(last.size());
        int32_t longest = 0;
        double driven = 0;
        constexpr int32_t Seconds = 180;
        for (int32_t second = 0; second < Seconds; ++second) {
            play.RunFor(1);
            for (size_t i = 0; i < last.size(); ++i) {
                const Vec3 place = traffic.vehicles[i]->Object().Position();
                const bool stands = traffic.Flow().cars[i].isOn && glm::distance(place, last[i]) < 1.5f;
                still[i] = stands ? still[i] + 1 : 0;
                if (!stands)
                    last[i] = place;
                longest = std::max(longest, still[i]);
                driven += traffic.Flow().cars[i].isOn ? std::abs(traffic.Flow().cars[i].speed) : 0;
            }
        }
        EXPECT_LT(longest, 90) << "seconds that somebody stood near " << mouth.place.x << " "
                               << mouth.place.z;
        const auto onRoad = std::ranges::count_if(traffic.Flow().cars, &TrafficCar::isOn);
        EXPECT_GT(driven / Seconds / double(onRoad) * 3.6, 14) << "km/h on average";
    }
}

TEST(Traffic, ThatGetsNowhereGoesWhenNobodyLooks)
{
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    DrivingCar found;
    ASSERT_TRUE(play.WaitUntil([&] { return (found = FindCar(20)).vehicle != nullptr; }, 60));
    const SceneObject& stuck = found.vehicle->Object();
    SceneObject& player = *Find::Tagged("Player");
    const auto standAt = [&](const Vec3& place) {
        player.Get<CharacterMover>()->SetEnabled(false);
        player.SetPosition(place);
        play.LookAt(stuck.Position());
    };
    const float toWall =
        found.vehicle->length / 2 + 0.6f; // so that its driver can neither go on nor back off
    for (const float along : {-toWall, toWall}) {
        SceneObject* wall = SceneObject::Create("Wall");
        wall->SetPositionAndRotation(stuck.Position() + stuck.Forward() * along, stuck.Rotation());
        wall->Add<BoxCollider>()->size = {6, 3, 0.5f};
    }
    standAt(stuck.Position() + stuck.Right() * 3.0f + stuck.Forward() * 10.0f);
    play.RunFor(20);
    EXPECT_TRUE(stuck.IsActive()) << "it vanished before his eyes";
    standAt(stuck.Position() + Vec3(0, 81, 0));
    EXPECT_TRUE(play.WaitUntil([&] { return !stuck.IsActive(); }, 10));
}

TEST(Traffic, IsLookedAfterAlsoWhenThePlayerLetsItOutLater)
{
    Play play("Gameplay", {{"TrafficEnabled", 0}});
    Play::Call(*Find::First<PauseMenu>(true), "SetTraffic");
    play.RunFor(1);
    EXPECT_TRUE(Find::First<TrafficStuckRecovery>());
}

TEST(Traffic, ThatCameInsideAnotherCarGoesAtOnce)
{
    Play play("Gameplay", {{"TrafficEnabled", 1}});
    DrivingCar found;
    TrafficManager& traffic = *TrafficManager::Instance;
    const auto findOther = [&] {
        return std::ranges::find_if(traffic.vehicles, [&](const Ref<TrafficVehicle>& each) {
            return each.Get() != found.vehicle && each->Object().IsActive();
        });
    };
    ASSERT_TRUE(play.WaitUntil(
        [&] { return (found = FindCar(20)).vehicle && findOther() != traffic.vehicles.end(); }, 60));
    const auto other = findOther();
    (*other)->Object().SetPosition(found.vehicle->Object().Position() + Vec3(0.5f, 0, 0.5f));
    traffic.onVehicleAdded.Raise((*other)->index);
    play.RunFor(Play::Frame / 2);
    EXPECT_FALSE((*other)->Object().IsActive());
    EXPECT_TRUE(found.vehicle->Object().IsActive());
}
