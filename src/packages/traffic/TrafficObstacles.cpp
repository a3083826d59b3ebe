// What stands or moves on the road without belonging to the traffic, and how its drivers get past.
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "packages/people/Bystander.h"
#include "packages/traffic/TrafficFlow.h"
#include "packages/traffic/TrafficManager.h"
#include "packages/traffic/TrafficVehicle.h"
#include "packages/vehicle/CarController.h"

#include <algorithm>
#include <array>

namespace {

constexpr float HalfWidth = 1.05f;   // metres that a car needs on each side of its middle
constexpr float PassingRoom = 3.1f;  // metres to the left, past what is parked
constexpr float SteeringRoom = 4.5f; // metres more than behind a driver, to get round it
constexpr float PeoplesRoom = 1.5f;  // and for people, who are slim
constexpr float PassingMetres = 22;  // from where it begins to where it is back on its side

// Seconds that a driver waits for what stands in his way.
constexpr float ForParked = 2.5f, InCrossing = 4, ForPeople = 8;
constexpr float BeforeCrossing = 25; // longer than a red light
constexpr float Wedged = 3;          // after which what holds it counts as seen
constexpr float ForTurning = 6;      // back, where there is no other way

constexpr float ClosedSeconds = 60; // for which drivers avoid a street that somebody found shut

const TrafficVehicle* VehicleOf(const Collider& collider)
{
    const Body* body = collider.AttachedBody();
    return body ? body->Get<TrafficVehicle>().Get() : nullptr;
}

bool IsPerson(const Body& body)
{
    static const int People = Layers::Named("Character");
    return body.Object().Layer() == People;
}

}

// People, cars that somebody parked or drives, and whoever comes towards it on its side of the road. Beside
// its lane also walls and posts.
TrafficManager::Obstacle TrafficManager::LookAhead(size_t index, float aside, float from, float to) const
{
    constexpr float Piece = 4;
    const TrafficCar& car = flow->cars[index];
    const Ref<CarController> player = CarController::ActivePlayerCar;
    const auto isInTheWay = [&](const Collider& collider, const Vec3& way) {
        const TrafficVehicle* vehicle = VehicleOf(collider);
        if (!vehicle)
            return aside != 0 || collider.AttachedBody() || collider.IsCharacter();
        const TrafficCar& other = flow->cars[size_t(vehicle->index)];
        const bool isOnWrongSide = std::abs(aside) > 1 || std::abs(other.aside) > 1;
        return other.turning > 0 || (isOnWrongSide && glm::dot(vehicle->Object().Forward(), way) < 0);
    };
    for (float ahead = from; ahead < to; ahead += Piece) {
        Vec3 start = flow->PointBefore(car, car.length / 2 + ahead);
        const Vec3 way = flow->PointBefore(car, car.length / 2 + ahead + Piece) - start;
        const Quat along = Space::LookAlong(way);
        start -= along * Space::Right * aside;
        std::array<Collider*, 16> found;
        const size_t count = Physics::OverlapBox(start + way / 2.0f + Vec3(0, 0.8f, 0),
                                                 {HalfWidth, 0.4f, Piece / 2}, along, found);
        Obstacle nearest{TrafficCar::Nothing};
        for (size_t i = 0; i < count; ++i) {
            if (!isInTheWay(*found[i], way))
                continue;
            const Vec3 point = found[i]->ClosestPoint(start + Vec3(0, 0.8f, 0));
            const float distance = std::max(glm::dot(point - start, glm::normalize(way)), 0.0f);
            if (ahead + distance >= nearest.metres)
                continue;
            const Body* body = found[i]->AttachedBody();
            const TrafficVehicle* traffic = VehicleOf(*found[i]);
            const bool isTurning = traffic && flow->cars[size_t(traffic->index)].turning > 0;
            nearest = {.metres = ahead + distance,
                       .speed = body ? glm::dot(body->Velocity(), glm::normalize(way)) : 0,
                       .isParked =
                           body && !traffic && !IsPerson(*body) && glm::length(body->Velocity()) < 0.2f,
                       .isDriven = player && body == player->Get<Body>().Get(),
                       .isPassing = traffic && !isTurning && aside == 0,
                       .isTurning = isTurning};
        }
        if (nearest.metres < TrafficCar::Nothing)
            return nearest;
    }
    return {TrafficCar::Nothing};
}

// The player's car, when it will cross the way just as this one gets there: metres to where it does.
float TrafficManager::MetresToCrosser(size_t index) const
{
    constexpr float Reach = 20, Width = 2.6f, Gap = 3;
    const TrafficCar& car = flow->cars[index];
    const SceneObject& vehicle = vehicles[index]->Object();
    const Ref<CarController> player = CarController::ActivePlayerCar;
    if (!player || glm::distance(player->Object().Position(), vehicle.Position()) > 2 * Reach)
        return TrafficCar::Nothing;
    const Vec3 velocity = player->Get<Body>()->Velocity();
    const float speed = glm::length(velocity);
    if (speed < 1.5f || std::abs(glm::dot(velocity, vehicle.Forward())) > 0.8f * speed)
        return TrafficCar::Nothing;
    for (float ahead = 1; ahead < Reach; ++ahead) {
        const Vec3 then = player->Object().Position() + velocity * (ahead / std::max(car.speed, 4.0f));
        if (glm::distance(flow->PointBefore(car, car.length / 2 + ahead), then) < Width)
            return std::max(ahead - Gap, 0.0f);
    }
    return TrafficCar::Nothing;
}

void TrafficManager::FindObstacle(size_t index)
{
    TrafficCar& car = flow->cars[index];
    const TrafficVehicle& vehicle = *vehicles[index];
    if (vehicle.Get<Body>()->IsKinematic()) {
        car.obstacle = 0; // until it is let go
        return;
    }
    Bystander::MakeWayFor(*vehicle.Get<Body>());
    if (car.turning > 0) {
        car.obstacle = MayTurnOn(index) ? TrafficCar::Nothing : 0;
        return;
    }
    if (vehicle.IsPushedAside() && car.backing == 0)
        flow->PushTo(index, vehicle.Object().Position());
    const float reach = car.speed * car.speed / 6 + PassingMetres;
    const bool isWedged = vehicle.IsPushedAside() && car.standing > Wedged;
    const Obstacle there =
        isWedged ? Obstacle{.metres = 0, .isParked = true} : LookAhead(index, car.wishedAside, 0, reach);
    const float room = there.isParked || there.isTurning ? SteeringRoom
                       : there.isPassing                 ? PassingMetres
                                                         : PeoplesRoom;
    car.obstacle = std::max(there.metres - room, 0.0f);
    car.obstacleSpeed = there.speed;
    if (const float metres = MetresToCrosser(index); metres < car.obstacle) {
        car.obstacle = metres;
        car.obstacleSpeed = 0;
    }
    Complain(index, there);
    if (there.isParked)
        WarnOthers(index, there);
    if (flow->IsShutIn(car)) {
        TurnBack(index);
        return;
    }
    const bool isBack =
        car.wishedAside != 0 && LookAhead(index, 0, -car.length - 3, 8).metres == TrafficCar::Nothing;
    if (isBack)
        car.wishedAside = 0;
    else if (there.metres < PassingMetres && !there.isPassing && !there.isTurning && car.backing == 0)
        GoRound(index, there);
}

// Hoots at whoever holds it up, but neither at a red light nor at people who are still crossing.
void TrafficManager::Complain(size_t index, const Obstacle& obstacle) const
{
    constexpr float Near = 8, AtCars = 3, AtPeople = 6, AtLight = 20;
    const TrafficCar& car = flow->cars[index];
    const bool isTraffic = obstacle.isPassing || obstacle.isTurning;
    if (isTraffic || obstacle.metres > Near || car.standing < (obstacle.isParked ? AtCars : AtPeople))
        return;
    const std::vector<Lane>& lanes = flow->Map().lanes;
    const bool isAtLight = lanes[size_t(car.way[1])].length - car.place < AtLight;
    if (!isAtLight || flow->LightFor(lanes[size_t(car.way[2])]) == TrafficFlow::Light::Green)
        vehicles[index]->Hoot();
}

void TrafficManager::GoRound(size_t index, const Obstacle& obstacle)
{
    TrafficCar& car = flow->cars[index];
    const Lane& lane = flow->Map().lanes[size_t(car.way[1])];
    // Whoever sits in his car and waits has his reasons: past him it would meet what he waits for.
    const float patience = obstacle.isDriven ? BeforeCrossing : obstacle.isParked ? ForParked : ForPeople;
    if (car.standing < patience || flow->HasQueue(car, obstacle.metres))
        return;
    const bool isFreeBeyond = !flow->HasQueue(car, obstacle.metres + PassingMetres);
    const float room = obstacle.isParked ? SteeringRoom : PeoplesRoom + 1;
    if (isFreeBeyond && obstacle.metres > room && MayPass(index, obstacle.metres)) {
        car.wishedAside = PassingRoom;
        return;
    }
    const bool isBeforeCrossing = !lane.isTurn && lane.length - car.place < obstacle.metres + PassingMetres;
    if (car.standing < (lane.isTurn ? InCrossing : isBeforeCrossing ? BeforeCrossing : ForPeople))
        return;
    for (const float aside : {-1.2f, 1.8f, -2.2f, PassingRoom})
        if (isFreeBeyond && obstacle.metres > room && MaySqueezeBy(index, aside, obstacle.metres)) {
            car.wishedAside = aside;
            return;
        }
    if (obstacle.metres > 0)
        flow->CloseFor(flow->SpotBefore(car, car.length / 2 + obstacle.metres), ClosedSeconds);
    else // it is wedged
        BackOff(index);
}

// What stands in a crossing, or so near behind it that nobody could steer round, is seen from afar.
void TrafficManager::WarnOthers(size_t index, const Obstacle& obstacle)
{
    const TrafficCar& car = flow->cars[index];
    const TrafficFlow::Spot spot = flow->SpotBefore(car, car.length / 2 + obstacle.metres);
    const bool mayGoOn = obstacle.isDriven && car.standing < BeforeCrossing;
    const bool isNearCrossing =
        flow->Map().lanes[size_t(spot.lane)].isTurn || spot.place < car.length + 2 * SteeringRoom;
    if (spot.lane != car.way[1] && isNearCrossing && !mayGoOn)
        flow->CloseFor(spot, ClosedSeconds);
}

// --- back where it came from -------------------------------------------------------------------------------

// The last ones of a queue can do it first, and make room for the others.
void TrafficManager::TurnBack(size_t index)
{
    TrafficCar& car = flow->cars[index];
    const bool isInCrossing = flow->Map().lanes[size_t(car.way[1])].isTurn;
    if (isInCrossing || car.speed < 0.2f)
        car.obstacle = car.obstacleSpeed = 0; // to come nearer would only take the others' room
    if (car.standing < ForTurning || car.backing > 0)
        return;
    if (!isInCrossing && HasRoomToTurn(index))
        flow->TurnRound(index);
    else
        BackOff(index);
}

// Where it will be then, so much farther on its way round, with that much room on all sides.
template <class IsInTheWay>
static bool IsFree(const TrafficFlow& flow, TrafficCar car, float metres, float room, const Body& own,
                   const IsInTheWay& isInTheWay)
{
    car.turning = std::max(car.turning - metres, 0.0f);
    const Pose pose = flow.PoseOf(car);
    std::array<Collider*, 16> found;
    const size_t count =
        Physics::OverlapBox(pose.position + Vec3(0, 0.8f, 0), {HalfWidth + room, 0.4f, car.length / 2 + room},
                            pose.rotation, found, {.except = &own});
    return std::none_of(found.begin(), found.begin() + count, isInTheWay);
}

// With some to spare: between two steps it comes nearer to a corner, and once it has begun, it would stand
// before that for good.
bool TrafficManager::HasRoomToTurn(size_t index) const
{
    constexpr float Step = 0.5f, ToSpare = 0.3f;
    const TrafficCar& car = flow->cars[index];
    if (!flow->MayTurnRound(car))
        return false;
    const TrafficCar turned = flow->TurnedRound(car);
    const auto isAnything = [](const Collider*) { return true; };
    for (float metres = Step; metres < turned.turning + Step; metres += Step)
        if (!IsFree(*flow, turned, metres, ToSpare, *vehicles[index]->Get<Body>(), isAnything))
            return false;
    return true;
}

// Other drivers and people on foot have to give way in the end.
bool TrafficManager::MayTurnOn(size_t index) const
{
    constexpr float LongestWait = 12;
    const TrafficCar& car = flow->cars[index];
    const auto isInTheWay = [&car](const Collider* each) {
        const Body* body = each->AttachedBody();
        const bool givesWay = body && (VehicleOf(*each) || IsPerson(*body));
        return givesWay ? car.standing < LongestWait : body || each->IsCharacter();
    };
    return IsFree(*flow, car, 1, 0, *vehicles[index]->Get<Body>(), isInTheWay);
}

// The other side is free for as long as it takes, and there is no crossing near.
bool TrafficManager::MayPass(size_t index, float obstacle) const
{
    constexpr float PassingSeconds = 7;
    const TrafficCar& car = flow->cars[index];
    const Lane& lane = flow->Map().lanes[size_t(car.way[1])];
    if (lane.isTurn || lane.length - car.place < obstacle + PassingMetres + 10 ||
        LookAhead(index, PassingRoom, 2, obstacle + PassingMetres).metres < TrafficCar::Nothing)
        return false;
    const Vec3 forward = vehicles[index]->Object().Forward();
    return std::ranges::none_of(vehicles, [&](const Ref<TrafficVehicle>& each) {
        const TrafficCar& other = flow->cars[size_t(each->index)];
        if (!other.isOn || &other == &car)
            return false;
        const bool comesTowards = glm::dot(each->Object().Forward(), forward) < 0;
        if (!comesTowards && other.wishedAside == 0)
            return false;
        const float reach = PassingMetres + (comesTowards ? other.speed * PassingSeconds : 0);
        for (float ahead = -10; ahead < reach; ahead += 6)
            if (glm::distance(flow->PointBefore(car, ahead), each->Object().Position()) < 7)
                return true;
        return false;
    });
}

// There is room for it, and nobody else is about to use that.
bool TrafficManager::MaySqueezeBy(size_t index, float aside, float obstacle) const
{
    constexpr float Beyond = 13, Apart = 4, Seconds = 3;
    const TrafficCar& car = flow->cars[index];
    if (LookAhead(index, aside, 2, obstacle + Beyond).metres < TrafficCar::Nothing)
        return false;
    return std::ranges::none_of(flow->cars, [&](const TrafficCar& other) {
        if (!other.isOn || &other == &car || other.speed < 0.5f)
            return false;
        for (float time = 0; time <= Seconds; ++time)
            for (float ahead = 2; ahead < obstacle + Beyond; ahead += Apart)
                if (glm::distance(flow->PointBefore(car, ahead),
                                  flow->PointBefore(other, time * other.speed)) < Apart)
                    return true;
        return false;
    });
}

// It makes itself room to steer. Those behind it have to go first, the last one before all.
void TrafficManager::BackOff(size_t index)
{
    constexpr float Most = 5, Least = 1.5f, Gap = 1;
    constexpr int32_t LongestQueue = 12;
    for (int32_t queue = 0; queue < LongestQueue; ++queue) {
        TrafficCar& car = flow->cars[index];
        if (flow->DoesTurnNear(car))
            return;
        const Body* own = vehicles[index]->Get<Body>().Get();
        float room = Most + Gap;
        const TrafficVehicle* behind = nullptr;
        for (float back = 0; back < room; back += 1) {
            const Vec3 near = flow->PointBefore(car, -car.length / 2 - back);
            const Vec3 way = near - flow->PointBefore(car, -car.length / 2 - back - 1);
            std::array<Collider*, 16> found;
            const size_t count =
                Physics::OverlapBox(near - way / 2.0f + Vec3(0, 0.8f, 0), {HalfWidth, 0.4f, 0.5f},
                                    Space::LookAlong(way), found, {.except = own});
            for (size_t i = 0; i < count; ++i)
                if (found[i]->AttachedBody() || found[i]->IsCharacter()) {
                    room = back;
                    behind = VehicleOf(*found[i]);
                }
        }
        if (room - Gap >= Least) {
            car.backing = room - Gap;
            return;
        }
        if (!behind)
            return;
        index = size_t(behind->index);
        if (flow->cars[index].backing > 0 || flow->cars[index].turning > 0)
            return;
    }
}
