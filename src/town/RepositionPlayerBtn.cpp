#include "town/RepositionPlayerBtn.h"

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/text/Texts.h"
#include "hud/HudPart.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/vehicle/CarController.h"
#include "state/Ground.h"
#include "state/cars/CarFootprint.h"
#include "state/cars/CarSafety.h"
#include "town/SpawnLevel.h"
#include "town/TowingScript.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>
#include <array>
#include <optional>

KIND(RepositionPlayerBtn, Component)
{
    FIELD(button);
    FIELD(text);
    OPERATION(RepositionPlayer);
}

static constexpr float Leaning = 40; // degrees
static constexpr float SlowestRoll = 1;
static constexpr float InnerHeight = 0.7f;                    // of a car, above its origin
static constexpr float BeforeItShows = 1, BetweenPresses = 1; // seconds

bool RepositionPlayerBtn::IsStuck(const CarController& car)
{
    return !CarSafety::IsUpright(car.Object(), Leaning) &&
           glm::length(car.Get<Body>()->Velocity()) < SlowestRoll;
}

// Behind a fence, on a roof, or between things that don't give way. In his yard he may take his time, and who
// goes round in circles for fun is quicker. Whoever pushes against something that doesn't give way needs no
// more proof, and soon gets his way out, in short pushes as in a long one.
bool RepositionPlayerBtn::IsShutIn(const CarController& car)
{
    constexpr float About = 40, Patience = 20, Slow = 20; // metres, seconds on the pedal, km/h
    constexpr float Standing = 2, StandingCounts = 3;     // km/h, times
    constexpr float BetweenPushes = 1;                    // seconds
    const bool stands = std::abs(car.Speed()) < Standing;
    sincePush = car.Pedal() > 0.3f ? 0 : sincePush + Clock::GameFrame();
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    if ((showroom ? showroom->IsCarInDealershipArea(car.Object()) : !SpawnLevel::instance) ||
        glm::distance(car.Object().Position(), triedFrom) > About) {
        triedFrom = car.Object().Position();
        triedFor = 0;
    } else if (sincePush <= (stands ? BetweenPushes : 0) && std::abs(car.Speed()) < Slow &&
               car.maxEngineTorque > 0)
        triedFor += Clock::GameFrame() * (stands ? StandingCounts : 1);
    return triedFor > Patience && std::abs(car.Speed()) < Slow;
}

// Above the ground there, when nothing else stands in its place.
static std::optional<Vec3> FreePlace(const SceneObject& car, const Vec3& near, const Quat& upright)
{
    const std::optional<Vec3> place = CarSafety::TryGetGroundedPosition(car, near);
    if (!place)
        return {};
    const Bounds body = CarFootprint::GetLocalBounds(car);
    std::array<Collider*, 16> met;
    const size_t count =
        Physics::OverlapBox(*place + upright * (body.Center() + Vec3(0, 0.25f, 0)),
                            body.HalfSize() * Vec3(1, 0.7f, 1), upright, met, {.layers = Layers::ForBodies});
    for (size_t i = 0; i < count; ++i)
        if (!met[i]->Object().IsBelow(car))
            return {};
    return place;
}

static void PutAt(CarController& car, const Vec3& place, const Quat& upright)
{
    car.Object().SetPositionAndRotation(place, upright);
    car.Get<Body>()->SetVelocity(Vec3(0));
    car.Get<Body>()->SetAngularVelocity(Vec3(0));
}

// Where the way that he follows begins, or else on the side on which he goes on the way he was heading.
static RoadNetwork::Place OnRoad(const RoadNetwork& roads, const SceneObject& car)
{
    constexpr float OnLane = 0.1f, RoadWidth = 9; // metres
    if (const WorldMapRoute* route = WorldMapRoute::instance.Get())
        for (const Vec3& point : route->Way())
            if (const std::vector<RoadNetwork::Place> lanes = roads.Around(point, 0);
                !lanes.empty() && lanes[0].away < OnLane)
                return lanes[0];
    const std::vector<RoadNetwork::Place> near = roads.Around(car.Position(), RoadWidth);
    const auto best = std::ranges::max_element(near, {}, [&](const RoadNetwork::Place& place) {
        return glm::dot(roads.PoseAt(place.lane, place.along).rotation * Space::Forward, car.Forward());
    });
    return best == near.end() ? RoadNetwork::Place() : *best;
}

// Where nobody stands, neither there nor where what it pulls comes to stand.
static bool PutOnRoad(CarController& car, const SceneObject* load)
{
    constexpr float LoadBehind = 6.5f; // metres
    const auto roads = Content::Load<RoadNetwork>("RoadNetwork");
    const RoadNetwork::Place near = OnRoad(*roads, car.Object());
    if (near.lane < 0)
        return false;
    for (const float further : {0.0f, 8.0f, -8.0f, 16.0f, -16.0f, 24.0f, -24.0f}) {
        const float along = std::clamp(near.along + further, 0.0f, roads->LengthOf(near.lane));
        const Pose pose = roads->PoseAt(near.lane, along);
        const Vec3 above = pose.position + Space::Up * CarSafety::RestHeight(car.Object());
        const std::optional<Vec3> place = FreePlace(car.Object(), above, pose.rotation);
        if (!place ||
            (load && !FreePlace(*load, above - pose.rotation * Space::Forward * LoadBehind, pose.rotation)))
            continue;
        PutAt(car, *place, pose.rotation);
        return true;
    }
    return false;
}

// Houses are hollow, and there is room for a car in them.
static bool IsWallBetween(const CarController& car, const Vec3& from, const Vec3& to)
{
    RayHit wall;
    return Physics::Ray(from, glm::normalize(to - from), glm::distance(from, to), wall,
                        {.layers = Layers::ForBodies, .except = car.Get<Body>()});
}

static bool PutOnWheels(CarController& controller)
{
    const SceneObject& car = controller.Object();
    const Quat upright = Space::Yaw(Space::YawTowards(car.Forward()));
    const Vec3 above = car.Position() + Space::Up * InnerHeight;
    for (const float away : {0.0f, 2.5f, 5.0f, 8.0f})
        for (float side = 0; side < (away > 0 ? 360.0f : 1.0f); side += 45)
            if (const std::optional<Vec3> place =
                    FreePlace(car, above + Space::Yaw(side) * Space::Forward * away, upright);
                place && (away == 0 || !IsWallBetween(controller, above, *place + Space::Up * InnerHeight))) {
                PutAt(controller, *place, upright);
                return true;
            }
    return false;
}

static void PutWhereOneDrives(CarController& car)
{
    if (SpawnLevel::instance)
        SpawnLevel::instance->RepositionToStart();
    else
        PutOnRoad(car, nullptr);
}

// A hard hit can press it through the ground, which is no thicker than paper.
static bool IsSunk(const SceneObject& car)
{
    return Ground::Below(car.Position() + Space::Up * InnerHeight, InnerHeight, Ground::Of::LandForCars)
        .has_value();
}

// Whoever gets in again begins anew. On foot it isn't there, and behind a map he is still in his car.
void RepositionPlayerBtn::OnEnabled()
{
    if (!CarController::ActivePlayerCar)
        triedFor = 0;
}

void RepositionPlayerBtn::OnFrame()
{
    CarController* car = CarController::ActivePlayerCar.Get();
    if (car && IsSunk(car->Object()) && !PutOnWheels(*car))
        PutWhereOneDrives(*car);
    stuckFor = car && IsStuck(*car) ? stuckFor + Clock::GameFrame() : 0;
    isShutIn = car && IsShutIn(*car);
    const bool isOffered = stuckFor > BeforeItShows || isShutIn;
    HudPart::Show(button, isOffered);
    if (isOffered)
        HudPart::Write(text, Texts::GetOrTerm(!isShutIn              ? "Back on the wheels"
                                              : SpawnLevel::instance ? "Back to the start"
                                                                     : "Back on the road"));
    counterForReposition = std::max(counterForReposition - Clock::GameFrame(), 0.0f);
    isRepoPressed = counterForReposition > 0;
}

void RepositionPlayerBtn::RepositionPlayer()
{
    CarController* controller = CarController::ActivePlayerCar.Get();
    if (!controller || isRepoPressed)
        return;
    isRepoPressed = true;
    counterForReposition = BetweenPresses;
    triedFor = 0;
    SceneObject& car = controller->Object();
    const SceneObject* load = Hearthforge::TowingScript::LoadOf(car);
    if (isShutIn && load && PutOnRoad(*controller, load))
        return Hearthforge::TowingScript::instance->BringLoad();
    Hearthforge::TowingScript::DetachIfTowing(car);
    if (isShutIn || !PutOnWheels(*controller))
        PutWhereOneDrives(*controller);
}
