// The ways that drivers choose, and how they turn round where there is none.
#include "packages/traffic/StreetTurn.h"
#include "packages/traffic/TrafficFlow.h"

#include <algorithm>
#include <cmath>

int32_t TrafficFlow::ChooseNext(int32_t lane)
{
    const std::vector<int32_t>& next = LaneAt(lane).next;
    // A turn is closed to drivers too if the lane it leads into is. If nothing stays open, the
    // choice falls back to all of them, so a car always has a way to go on.
    std::vector<int32_t> open = next;
    std::erase_if(open,
                  [this](int32_t each) { return IsClosed(each) || IsClosed(LaneAt(each).next.front()); });
    const std::vector<int32_t>& choice = open.empty() ? next : open;
    return choice[size_t(random.Below(int32_t(choice.size())))];
}

void TrafficFlow::ChooseWay(TrafficCar& car)
{
    // The choice is made among turns only; the lane after a turn is the first one it names.
    car.way[2] = ChooseNext(car.way[1]);
    car.way[3] = LaneAt(car.way[2]).next.front();
}

bool TrafficFlow::LeadsToClosed(const TrafficCar& car) const
{
    // On a turn, or once its turn is claimed, a car can't choose any more, so closures ahead of it
    // don't count.
    return !LaneAt(car.way[1]).isTurn && car.claimedTurn != car.way[2] &&
           (IsClosed(car.way[2]) || IsClosed(car.way[3]));
}

bool TrafficFlow::IsShutIn(const TrafficCar& car) const
{
    // A car that has already passed the closed place on its own lane is free to drive on.
    return (IsClosed(car.way[1]) && car.place < closures[size_t(car.way[1])].place) || LeadsToClosed(car);
}

void TrafficFlow::CloseFor(const Spot& spot, float seconds)
{
    // The closure has to be in place before the cars choose again, or ChooseNext would still offer
    // the closed lane.
    closures[size_t(spot.lane)] = {time + seconds, spot.place};
    for (TrafficCar& car : cars)
        if (car.isOn && LeadsToClosed(car))
            ChooseWay(car);
}

// --- back where it came from -------------------------------------------------------------------------------

TrafficFlow::Spot TrafficFlow::SpotBeside(const TrafficCar& car) const
{
    const int32_t index = LaneAt(car.way[1]).opposite;
    const Lane& lane = LaneAt(index);
    const Vec3 place = PointBefore(car, 0);
    const auto nearest = std::ranges::min_element(
        lane.points, {}, [&](const Vec3& each) { return glm::distance(each, place); });
    // Points lie one step apart: with steps of 2 m and the nearest point at index 6, the place is
    // 12 m.
    return {index, lane.step * float(nearest - lane.points.begin())};
}

float TrafficFlow::WidthAt(const TrafficCar& car) const
{
    const Spot beside = SpotBeside(car);
    return glm::distance(LaneAt(car.way[1]).At(car.place), LaneAt(beside.lane).At(beside.place));
}

bool TrafficFlow::DoesTurnNear(const TrafficCar& car) const
{
    const Vec3 place = PointBefore(car, 0);
    return std::ranges::any_of(cars, [&](const TrafficCar& other) {
        return other.isOn && &other != &car && other.turning > 0 &&
               glm::distance(PointBefore(other, 0), place) < StreetTurn::Length;
    });
}

bool TrafficFlow::MayTurnRound(const TrafficCar& car) const
{
    constexpr float Room = 12, Seconds = 4;
    // Without an opposite lane SpotBeside would look up index -1, so this comes first.
    if (LaneAt(car.way[1]).opposite < 0 || DoesTurnNear(car))
        return false;
    const Spot beside = SpotBeside(car);
    const Vec3 place = PointBefore(car, 0), ahead = PointBefore(car, StreetTurn::Length / 2);
    // HasRoom sees cars that are on that lane or just past its end; MetresTo adds those still on
    // their way to it. One at 10 m/s blocks the turn from within 12 + 10 * 4 = 52 m.
    return HasRoom(beside.lane, beside.place, Room) &&
           std::ranges::none_of(cars, [&](const TrafficCar& other) {
               const bool backsThere =
                   other.backing > 0 && &other != &car &&
                   glm::distance(PointBefore(other, 0), ahead) < glm::distance(place, ahead);
               return other.isOn && (backsThere || MetresTo(beside, other) < Room + other.speed * Seconds);
           });
}

// From the first moment on it belongs to the lane that leads back: whoever comes there waits for it.
TrafficCar TrafficFlow::TurnedRound(const TrafficCar& car) const
{
    const Spot beside = SpotBeside(car);
    const int32_t turn = LaneAt(beside.lane).next.front();
    return {.isOn = true,
            .length = car.length,
            .way = {-1, beside.lane, turn, LaneAt(turn).next.front()},
            .place = beside.place,
            .turning = StreetTurn::Length};
}

void TrafficFlow::TurnRound(size_t index)
{
    // The place stays where the turn ends while only turning counts down. ChooseWay then replaces
    // the provisional turn with a chosen one.
    cars[index] = TurnedRound(cars[index]);
    ChooseWay(cars[index]);
}

void TrafficFlow::DriveRound(TrafficCar& car, float seconds) const
{
    constexpr float Fastest = 2.5f, Acceleration = 1.5f;
    const StreetTurn turn(WidthAt(car));
    car.action = TrafficAction::AvoidingObstacle;
    if (car.obstacle == 0) { // its patience lasts for the whole turn
        car.standing += seconds;
        car.speed = 0;
        return;
    }
    // The speed from which it can still stop in time: 1 m before a stop that is sqrt(3) + 0.1,
    // about 1.8 m/s. The 0.1 carries it over the stop itself, where the root is zero.
    const float braking = std::sqrt(2 * Acceleration * turn.ToNextStop(car.turning)) + 0.1f;
    const float speed = std::min({Fastest, std::abs(car.speed) + Acceleration * seconds, braking});
    car.speed = turn.IsBackwards(car.turning) ? -speed : speed;
    // Forwards or backwards, the way left shrinks by the bare speed. It ends at exactly 0, which
    // PoseOf compares with.
    car.turning = std::max(car.turning - speed * seconds, 0.0f);
}
