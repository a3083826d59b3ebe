#include "play/Driver.h"

#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "packages/traffic/RoadNetwork.h"
#include "packages/traffic/TrafficFlow.h"
#include "packages/traffic/TrafficManager.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"
#include "services/ServiceBay.h"
#include "trading/ParkingSpot.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <set>
#include <span>
#include <tuple>
#include <utility>

static constexpr float Step = 2; // m, from one point of the way to the next
static constexpr float Slow = 4; // m/s, off the roads

static constexpr Vec3 Street(-111, 10.2f, 157), Gate(-107, 10.2f, 166); // of the player's yard

static float Apart(const Vec3& a, const Vec3& b)
{
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

static bool IsPerson(const Collider* collider)
{
    return collider->IsCharacter() || Layers::NameOf(collider->Object().Layer()) == "Character";
}

// Of walls, fences and what is parked for good. Others may be gone by the time that he is there.
static bool IsFree(const Vec3& from, const Vec3& to)
{
    constexpr float HalfWidth = 1.1f, AboveKerbs = 0.3f, HalfHeight = 0.5f; // m
    std::array<Collider*, 32> found;
    const Vec3 middle = (from + to) * 0.5f;
    const size_t count = Physics::OverlapBox({middle.x, to.y + AboveKerbs + HalfHeight, middle.z},
                                             {HalfWidth, HalfHeight, Apart(from, to) / 2},
                                             Space::Yaw(Space::YawTowards(to - from)), found);
    return std::ranges::none_of(std::span(found).first(count), [](const Collider* each) {
        return !each->AttachedBody() && !IsPerson(each);
    });
}

// The corners of a short way there over open ground; straight on where there is none.
static std::vector<Vec3> FindCorners(const Vec3& from, const Vec3& to)
{
    constexpr float Size = 2; // m
    constexpr int Farthest = 25;
    using Cell = std::pair<int, int>;
    const auto placeOf = [&](const Cell& cell) {
        return Vec3(from.x + Size * float(cell.first), to.y, from.z + Size * float(cell.second));
    };
    std::map<Cell, Cell> cameFrom{{{0, 0}, {0, 0}}};
    std::set<std::tuple<float, float, Cell>> open{{0, 0, {0, 0}}}; // metres in all, until there, and where
    while (!open.empty()) {
        const auto [all, gone, cell] = open.extract(open.begin()).value();
        const Vec3 place = placeOf(cell);
        if (IsFree(place, to)) {
            std::vector<Vec3> corners{to};
            for (Cell at = cell; at != Cell(0, 0); at = cameFrom.at(at))
                if (!IsFree(placeOf(cameFrom.at(at)), corners.back()))
                    corners.push_back(placeOf(at));
            std::ranges::reverse(corners);
            return corners;
        }
        for (const auto& [x, z] :
             {Cell(0, 1), {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}}) {
            const Cell next(cell.first + x, cell.second + z);
            const Vec3 there = placeOf(next);
            if (std::max(std::abs(next.first), std::abs(next.second)) > Farthest || cameFrom.contains(next) ||
                !IsFree(place, there))
                continue;
            const float metres = gone + Apart(place, there);
            cameFrom[next] = cell;
            open.insert({metres + Apart(there, to), metres, next});
        }
    }
    return {to};
}

Driver::Driver(Play& newPlay, CarController& newCar)
    : play(newPlay), car(newCar), roads(Content::Load<RoadNetwork>("RoadNetwork"))
{
}

bool Driver::Follow(const std::vector<int32_t>& lanes, float along)
{
    way.clear();
    speeds.clear();
    crossings.clear();
    AddLanes(lanes, along, roads->LengthOf(lanes.back()));
    return DriveWay();
}

bool Driver::GoTo(const std::vector<Vec3>& corners, const std::vector<Vec3>& outBy)
{
    constexpr float Turning = 7; // m that he needs to turn into a road or out of it
    RoadNetwork::Place from = roads->Nearest(outBy.empty() ? car.Object().Position() : outBy.back());
    RoadNetwork::Place to = roads->Nearest(corners.front());
    from.along += Turning;
    to.along -= Turning;
    way = {car.Object().Position()};
    speeds = {Slow};
    crossings.clear();
    for (const Vec3& corner : outBy)
        AddWayRound(corner);
    AddWayRound(roads->PoseAt(from.lane, from.along).position);
    AddLanes(roads->Route(from, to), from.along, to.along);
    for (const Vec3& corner : corners)
        AddWayRound(corner);
    return DriveWay();
}

bool Driver::GoTo(const Hearthforge::ServiceBay& bay)
{
    const SceneObject& place = bay.Object();
    const bool isInYard = Apart(car.Object().Position(), Gate) < 45;
    std::vector<Vec3> corners{place.PointToWorld({0, 0, -14}), place.PointToWorld({0, 0, -6}),
                              place.Position()};
    if (!IsFree(corners[0], corners[1])) // one comes from the side
        corners.erase(corners.begin());
    return GoTo(corners, isInYard ? std::vector{Gate, Street} : std::vector<Vec3>());
}

bool Driver::GoHome()
{
    const ParkingSpot* free = nullptr;
    const auto fromGate = [](const ParkingSpot& spot) { return Apart(spot.Object().Position(), Gate); };
    for (const ParkingSpot* spot : Find::All<ParkingSpot>())
        if (spot->IsUnlocked() && !spot->IsOccupied() && (!free || fromGate(*spot) < fromGate(*free)))
            free = spot;
    if (!free) {
        trouble = "sees no place for his car";
        return false;
    }
    const Vec3 place = free->Object().Position();
    return GoTo({Street, Gate, {place.x, Gate.y, 170}, place});
}

// Straight, forwards or back.
bool Driver::LeaveBay()
{
    for (const Hearthforge::ServiceBay* bay : Hearthforge::ServiceBay::All()) {
        const SceneObject& place = bay->Object();
        if (Apart(place.Position(), car.Object().Position()) > 4)
            continue;
        play.HoldStick({0, glm::dot(place.Forward(), car.Object().Forward()) > 0 ? -1 : 1});
        if (!play.WaitUntil([&] { return Apart(place.Position(), car.Object().Position()) > 13; }, 8))
            StandOnRoad(); // somebody helps him
        play.HoldStick({0, 0});
        return true;
    }
    return false;
}

void Driver::BackOut(int times)
{
    if (times % 3 == 2)
        StandOnRoad();
    play.HoldStick({times % 2 ? 0.7f : -0.7f, -1});
    play.RunFor(2.5f);
    play.HoldStick({0, 0});
}

void Driver::StandOnRoad()
{
    const RoadNetwork::Place place = roads->Nearest(car.Object().Position());
    const Pose pose = roads->PoseAt(place.lane, place.along);
    Body& body = *car.Get<Body>();
    body.SetVelocity(Vec3(0));
    car.Object().SetPosition(pose.position + Vec3(0, 1, 0));
    car.Object().SetRotation(pose.rotation);
    play.RunFor(2);
}

void Driver::AddLanes(const std::vector<int32_t>& lanes, float from, float to)
{
    for (const int32_t& lane : lanes) {
        const float length = &lane == &lanes.back() ? to : roads->LengthOf(lane);
        if (roads->lanes[size_t(lane)].road.empty())
            crossings.push_back({way.size(), lane});
        for (; from < length; from += Step) {
            way.push_back(roads->PoseAt(lane, from).position);
            speeds.push_back(roads->lanes[size_t(lane)].speed / 3.6f);
        }
        from -= length;
    }
}

void Driver::AddWayRound(const Vec3& to)
{
    for (const Vec3& corner : FindCorners(way.back(), to))
        AddLine(corner);
}

void Driver::AddLine(const Vec3& to)
{
    for (float left = Apart(to, way.back()); left > 0.1f; left = Apart(to, way.back())) {
        way.push_back(glm::mix(way.back(), to, std::min(Step / left, 1.0f)));
        speeds.push_back(Slow);
    }
}

bool Driver::DriveWay()
{
    SlowDownForBends();
    standsFor = 0;
    for (size_t at = 0; at + 2 < way.size();) {
        const Vec3 place = car.Object().Position();
        const auto ahead = std::span(way).subspan(at, std::min<size_t>(6, way.size() - 1 - at));
        at +=
            size_t(std::ranges::min_element(ahead, {}, [&](const Vec3& each) { return Apart(each, place); }) -
                   ahead.begin());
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
    const bool stops = play.WaitUntil([this] { return car.Speed() < 1; }, 5);
    play.HoldStick({0, 0});
    return stops;
}

void Driver::SlowDownForBends()
{
    constexpr float Sideways = 3, Braking = 3; // m/s2
    speeds.back() = 0;
    for (size_t i = 3; i + 3 < way.size(); ++i) {
        const float turn = glm::radians(Space::AngleBetween(way[i] - way[i - 3], way[i + 3] - way[i]));
        speeds[i] = std::min(speeds[i], std::sqrt(Sideways * 3 * Step / std::max(turn, 0.01f)));
    }
    for (size_t i = speeds.size() - 1; i-- > 0;)
        speeds[i] = std::min(speeds[i], std::sqrt(speeds[i + 1] * speeds[i + 1] + 2 * Braking * Step));
}

// Cars on his way, and people, who step aside for whoever comes slowly.
float Driver::SpeedBehindOthers(size_t at, float speed) const
{
    constexpr float AmongPeople = 4;
    const Body* own = car.Get<Body>().Get();
    const auto isCar = [](const Collider* each) { return each->AttachedBody() && !IsPerson(each); };
    const size_t end = std::min(at + size_t((speed * speed / 5 + 14) / Step), way.size());
    float most = 100;
    for (size_t ahead = at + 1; ahead < end; ++ahead) {
        std::array<Collider*, 8> found;
        const size_t count =
            Physics::OverlapSphere(way[ahead] + Vec3(0, 1.2f, 0), 1.1f, found, {.except = own});
        const auto others = std::span(found).first(count);
        const float wanted = std::max(float(ahead - at) * Step - 7, 0.0f) * 0.5f;
        if (std::ranges::any_of(others, isCar))
            return std::min(most, wanted);
        if (std::ranges::any_of(others, &IsPerson))
            most = std::min(most, std::max(wanted, AmongPeople));
    }
    return most;
}

// He waits for lights, and for those who are on the crossing or about to be. After a while he takes his turn.
float Driver::SpeedBeforeCrossing(size_t at, float speed) const
{
    constexpr float Front = 4, Braking = 3, Patience = 10;
    const auto next = std::ranges::find_if(crossings, [at](const Crossing& each) { return each.line > at; });
    if (next == crossings.end() || !TrafficManager::Instance ||
        !TrafficManager::Instance->Object().IsActive())
        return 100;
    const float distance = float(next->line - at) * Step - Front;
    if (distance < 0 || distance > speed * speed / 5 + 14)
        return 100;
    const TrafficFlow& flow = TrafficManager::Instance->Flow();
    const Lane& turn = flow.Map().lanes[size_t(next->turn)];
    const TrafficFlow::Light light = flow.LightFor(turn);
    const bool canStop = distance > speed * speed / (2 * Braking);
    const bool isCrossed = std::ranges::any_of(flow.cars, [&](const TrafficCar& other) {
        return other.isOn && std::ranges::count(turn.conflicts, other.claimedTurn);
    });
    const bool mustWait = light == TrafficFlow::Light::Red ||
                          (light == TrafficFlow::Light::Yellow && canStop) ||
                          (isCrossed && standsFor < Patience);
    return mustWait ? std::max(distance - 1, 0.0f) * 0.6f : 100;
}

void Driver::Steer(size_t at)
{
    const float speed = car.Speed() / 3.6f;
    const size_t ahead = std::min(at + size_t((4 + 0.5f * std::max(speed, 0.0f)) / Step), way.size() - 1);
    const Vec3 goal = car.Object().PointToLocal(way[ahead]);
    const float wheels =
        glm::degrees(std::atan(2 * 2.5f * goal.x / std::max(goal.x * goal.x + goal.z * goal.z, 1.0f)));
    const float missing =
        std::min({speeds[at], SpeedBehindOthers(at, speed), SpeedBeforeCrossing(at, speed)}) - speed;
    play.HoldStick({std::clamp(wheels / car.SteerAngleOverSpeed().At(std::abs(car.Speed())), -1.0f, 1.0f),
                    std::clamp(missing * 0.5f, -1.0f, 1.0f)});
}
