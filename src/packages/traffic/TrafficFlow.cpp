/*
 * Moves all cars by one time step, each on its own way of four lanes: the one behind, its own and
 * the next two. A car that turns round or backs off is handled apart; for the others the nearest
 * thing ahead becomes a leader, the line before a crossing may take its place, and speed, sideways
 * shift and lane follow from that. Crossings are shared through claimedTurn: a car claims its turn
 * before entering, and turns that conflict with it stay shut until it lets go. Cars are updated
 * one after another, so later ones already see where earlier ones have gone.
 */
#include "packages/traffic/TrafficFlow.h"

#include "packages/traffic/RoadNetwork.h"
#include "packages/traffic/StreetTurn.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Acceleration = 1.9f, Braking = 2.2f, HardestBraking = 7; // m/s²
constexpr float Headway = 1.3f;                                          // seconds
constexpr float StandingGap = 2;                                         // metres
constexpr float Patience = 20; // seconds after which others let a driver go first
constexpr float PassingSpeed = 5, BackingSpeed = 2;
constexpr float Somewhere = 0.5f; // metres: whoever covers less gets nowhere
constexpr double GreenSeconds = 12, YellowSeconds = 2, ClearSeconds = 2;

// Whoever has more of it goes first.
int Rank(const Lane& turn)
{
    // Having the right of way outweighs the side: a left turn that gives way has 0, other turns
    // that give way 1, a left turn with the right of way 2, the rest 3.
    return (turn.givesWay ? 0 : 2) + (turn.side < 0 ? 0 : 1);
}

}

// closures takes its size from map, which works because map is declared before it.
TrafficFlow::TrafficFlow(const RoadNetwork& network, size_t carCount, uint64_t seed)
    : cars(carCount), map(network), random(seed), closures(map.lanes.size())
{
}

bool TrafficFlow::HasRoom(int32_t lane, float place, float room) const
{
    // The second case is a car just past the lane's end, while the place lies close before that
    // end. Cars that are still coming towards the lane don't count.
    return std::ranges::none_of(cars, [&](const TrafficCar& car) {
        return car.isOn && ((car.way[1] == lane && std::abs(car.place - place) < room) ||
                            (car.way[0] == lane && car.place < room && LaneAt(lane).length - place < room));
    });
}

void TrafficFlow::Put(size_t index, int32_t lane, float place)
{
    TrafficCar& car = cars[index];
    car = {.isOn = true, .length = car.length};
    // This leaves the last two entries at 0, which is a real lane's index, so ChooseWay has to
    // fill them before anything reads them.
    car.way = {-1, lane};
    ChooseWay(car);
    car.place = place;
    car.speed = LaneAt(lane).SpeedAt(place) / 2;
}

// --- where it is -------------------------------------------------------------------------------------------

TrafficFlow::Spot TrafficFlow::SpotBefore(const TrafficCar& car, float metres) const
{
    float place = car.place + metres;
    // Only one lane behind is known. Without it the spot stays at the start of the car's own lane.
    if (place < 0)
        return car.way[0] < 0 ? Spot{car.way[1], 0} : Spot{car.way[0], LaneAt(car.way[0]).length + place};
    size_t i = 1;
    // From 45 m on a lane of 50, 20 m ahead is 65: less 50 and less a turn of 12, that is 3 m into
    // way[3]. The last lane takes whatever is left, even beyond its length.
    for (; i + 1 < car.way.size() && place > LaneAt(car.way[i]).length; ++i)
        place -= LaneAt(car.way[i]).length;
    return {car.way[i], place};
}

Vec3 TrafficFlow::PointBefore(const TrafficCar& car, float metres) const
{
    const Spot spot = SpotBefore(car, metres);
    return LaneAt(spot.lane).At(spot.place);
}

// Nothing: it doesn't lie on its way, or behind it.
float TrafficFlow::MetresTo(const Spot& spot, const TrafficCar& car) const
{
    // The offset is where each lane starts, seen from the car. At 40 m of a 50 m lane the next one
    // starts at 10, so a spot 5 m into it is 15 m away.
    float offset = -car.place;
    for (size_t i = 1; i < car.way.size(); ++i) {
        if (spot.lane == car.way[i] && offset + spot.place > 0)
            return offset + spot.place;
        offset += LaneAt(car.way[i]).length;
    }
    return TrafficCar::Nothing;
}

Pose TrafficFlow::PoseOf(const TrafficCar& car) const
{
    // Both axles are put on the way separately, so in a bend the car lies across it like a chord.
    Vec3 front = PointBefore(car, 0.3f * car.length), rear = PointBefore(car, -0.3f * car.length);
    if (car.aside != 0 || car.wishedAside != 0) {
        const Vec3 left = -(Space::LookAlong(front - rear) * Space::Right);
        // While it still has to move aside, the front goes further than the rear, so that it seems
        // to steer. Below 3 m/s this fades, and a standing car doesn't swivel.
        const float lean =
            std::clamp(car.wishedAside - car.aside, -1.0f, 1.0f) * std::min(car.speed / 3, 1.0f);
        front += left * (car.aside + lean * 0.15f * car.length);
        rear += left * (car.aside - lean * 0.15f * car.length);
    }
    const Pose pose{(front + rear) / 2.0f, Space::LookAlong(front - rear)};
    if (car.turning == 0)
        return pose;
    // The place on the lane is where the turn ends, so the turn's pose is added in that space.
    const Pose turned = StreetTurn(WidthAt(car)).Before(car.turning);
    return {pose.position + pose.rotation * turned.position, pose.rotation * turned.rotation};
}

// --- lights ------------------------------------------------------------------------------------------------

TrafficFlow::Light TrafficFlow::LightFor(const Lane& turn) const
{
    if (turn.lights < 0)
        return Light::Green;
    constexpr double Phase = GreenSeconds + YellowSeconds + ClearSeconds;
    // One phase lasts 16 s and a round of two 32 s. With lights 1 at time 0 the round stands at 7
    // s: phase 0 is green, while phase 1 has -9 and is red. In the last 2 s of a phase both are
    // red, and the crossing empties.
    const double now = std::fmod(time + 7 * turn.lights, 2 * Phase) - turn.phase * Phase;
    if (now < 0 || now >= GreenSeconds + YellowSeconds)
        return Light::Red;
    return now < GreenSeconds ? Light::Green : Light::Yellow;
}

// --- what drivers see --------------------------------------------------------------------------------------

TrafficFlow::Leader TrafficFlow::FindLeader(const TrafficCar& car) const
{
    Leader leader;
    for (const TrafficCar& other : cars) {
        if (!other.isOn || &other == &car)
            continue;
        // From bumper to bumper: middles 20 m apart with lengths 4 and 5 leave 15.5 m, or 11 m if
        // the other is turning round and swings out. For a car that isn't ahead, Nothing is so
        // large that it stays Nothing, and the comparison drops it.
        const float gap = MetresTo({other.way[1], other.place}, car) - (car.length + other.length) / 2 -
                          (other.turning > 0 ? StreetTurn::Room : 0);
        if (gap < leader.gap)
            leader = {gap, other.speed};
    }
    return leader;
}

bool TrafficFlow::HasQueue(const TrafficCar& car, float metres) const
{
    const Leader leader = FindLeader(car);
    return leader.gap < metres && leader.speed < 1;
}

float TrafficFlow::AllowedSpeed(const TrafficCar& car) const
{
    float speed = LaneAt(car.way[1]).SpeedAt(car.place);
    float distance = LaneAt(car.way[1]).length - car.place;
    for (size_t i = 2; i < car.way.size() && distance < 80; ++i) {
        const float next = LaneAt(car.way[i]).speeds.front();
        // The speed from which gentle braking still reaches the next lane's first speed in time:
        // for 5 m/s in 20 m that is sqrt(25 + 88), about 10.6 m/s.
        speed = std::min(speed, std::sqrt(next * next + 2 * Braking * std::max(distance, 0.0f)));
        distance += LaneAt(car.way[i]).length;
    }
    return speed;
}

// Nobody enters a crossing that he can't leave.
bool TrafficFlow::HasRoomBehind(const TrafficCar& car, const Lane& turn) const
{
    const int32_t out = turn.next.front();
    float room = TrafficCar::Nothing, taken = 0;
    for (const TrafficCar& other : cars) {
        if (!other.isOn || &other == &car)
            continue;
        // A car that is already on the lane counts by its rear and by what it clears in two
        // seconds, even if it hasn't given up its claim yet; so it isn't counted twice. The others
        // with the same claim will each need their length and a gap.
        if (other.way[1] == out)
            room = std::min(room, other.place - other.length / 2 + other.speed * 2);
        else if (other.claimedTurn == car.way[2])
            taken += other.length + StandingGap;
    }
    // With a standing rear at 20 m and one claimed car of 4 m, 14 m are left, enough for another
    // of 4 m, which needs 6.
    return room - taken > car.length + StandingGap;
}

bool TrafficFlow::MustGiveWay(const TrafficCar& car, const Lane& turn) const
{
    constexpr float EnoughSeconds = 4.5f;
    return std::ranges::any_of(cars, [&](const TrafficCar& other) {
        if (!other.isOn || other.way[1] == car.way[1] || !std::ranges::count(turn.conflicts, other.way[2]))
            return false;
        const Lane& theirs = LaneAt(other.way[2]);
        // Between equal ranks nobody gives way here; the first to claim goes. Who has a red light
        // or has stood for a while isn't waited for.
        if (Rank(theirs) <= Rank(turn) || LightFor(theirs) == Light::Red || other.standing > 1.5f)
            return false;
        const float distance = LaneAt(other.way[1]).length - other.place - other.length / 2;
        // Slow cars are taken to do at least 3 m/s, so even a standing one counts within 13.5 m.
        return distance / std::max(other.speed, 3.0f) < EnoughSeconds;
    });
}

// Without it, a busy street would keep a side street waiting for ever. Where both want into the same queue,
// short cars would take the room that a long one waits for.
bool TrafficFlow::HasSomebodyWaited(const TrafficCar& car, const Lane& turn) const
{
    // Of two who have both lost patience, only the one who waited longer holds the other back, so
    // they don't block each other.
    return std::ranges::any_of(cars, [&](const TrafficCar& other) {
        return other.isOn && other.standing > std::max(car.standing, Patience) &&
               other.action == TrafficAction::GivingWay && std::ranges::count(turn.conflicts, other.way[2]) &&
               (other.way[3] == car.way[3] || HasRoomBehind(other, LaneAt(other.way[2])));
    });
}

bool TrafficFlow::MayTurn(const TrafficCar& car) const
{
    const Lane& turn = LaneAt(car.way[2]);
    const bool isCrossed = std::ranges::any_of(cars, [&](const TrafficCar& other) {
        return other.isOn && std::ranges::count(turn.conflicts, other.claimedTurn);
    });
    // Patience only overrules the right of way. Claimed conflicting turns and a full lane behind
    // the crossing still stop the car.
    return !isCrossed && HasRoomBehind(car, turn) && !HasSomebodyWaited(car, turn) &&
           (car.standing > Patience || !MustGiveWay(car, turn));
}

// Until the way is free, the line before the crossing is like a car that stands there.
void TrafficFlow::WatchCrossing(TrafficCar& car, Leader& leader)
{
    if (LaneAt(car.way[1]).isTurn)
        return;
    if (car.standing > 1 && car.speed < 0.2f)
        car.claimedTurn = -1; // others needn't wait for what stands before it
    if (car.claimedTurn == car.way[2])
        return;
    const float distance = LaneAt(car.way[1]).length - car.place - car.length / 2;
    const float stopping = car.speed * car.speed / (2 * Braking);
    // It asks only when it is near enough to have to brake, at 10 m/s about 23 + 12 m before the
    // line, and when no one stands between it and the line.
    if (distance > stopping + 12 || leader.gap < distance)
        return;
    const Light light = LightFor(LaneAt(car.way[2]));
    // On yellow, whoever can't stop before the line any more drives on, if the turn is free.
    const bool isTooLateToStop = light == Light::Yellow && distance < stopping;
    const bool isOpen = light == Light::Green || isTooLateToStop;
    const bool isShut = LeadsToClosed(car);
    if (isOpen && !isShut && distance < stopping + 4 && MayTurn(car)) {
        car.claimedTurn = car.way[2];
        return;
    }
    car.action = isShut   ? TrafficAction::AvoidingObstacle
                 : isOpen ? TrafficAction::GivingWay
                          : TrafficAction::StoppingAtStopPoint;
    // Drive comes to rest 2 m behind a leader, so this one puts the front about 0.3 m before the
    // line.
    leader = {distance + StandingGap - 0.3f, 0};
}

// --- how they drive ----------------------------------------------------------------------------------------

void TrafficFlow::ReturnToLaneBehind(TrafficCar& car)
{
    if (car.place >= 0)
        return;
    // There is no lane to back into, so it stops at the start and ends its reversing.
    if (car.way[0] < 0) {
        car.place = car.backing = 0;
        return;
    }
    car.place += LaneAt(car.way[0]).length;
    // What lies further back isn't known, so a second lane's start can't be crossed until it has
    // driven forwards over a lane's end again.
    car.way = {-1, car.way[0], car.way[1], car.way[2]};
    if (LaneAt(car.way[1]).isTurn)
        car.claimedTurn = car.way[1];
    else
        ChooseWay(car);
}

void TrafficFlow::BackOff(TrafficCar& car, float seconds)
{
    // It slows down towards the end: with 0.5 m left it backs at 0.7 m/s. Without the 0.2 it would
    // creep ever slower and hardly arrive.
    const float wish = -std::min(BackingSpeed, car.backing + 0.2f);
    car.acceleration = -Acceleration;
    car.speed = std::max(car.speed - Acceleration * seconds, wish);
    car.place += car.speed * seconds;
    // If it still rolls forwards when it begins, that distance is added to what it has to reverse.
    car.backing = std::max(car.backing + car.speed * seconds, 0.0f);
    car.standing += seconds; // it still waits
    ReturnToLaneBehind(car);
}

void TrafficFlow::PushTo(size_t index, const Vec3& place)
{
    TrafficCar& car = cars[index];
    const Pose pose = PoseOf(car);
    const Vec3 way = glm::inverse(pose.rotation) * (place - pose.position);
    // Held at the lane's end; Advance takes it over to the next lane in the following step.
    car.place = std::min(car.place + way.z, LaneAt(car.way[1]).length);
    // A push forwards doesn't count as getting anywhere, but one backwards has to be made good.
    car.covered += std::min(way.z, 0.0f);
    car.aside -= way.x;
    car.speed = 0;
    ReturnToLaneBehind(car);
}

void TrafficFlow::Drive(TrafficCar& car, const Leader& leader, float seconds)
{
    // Never below 1 m/s, as the speed is divided by it next.
    float allowed = std::max(AllowedSpeed(car), 1.0f);
    if (car.aside != 0 || car.wishedAside != 0)
        allowed = std::min(allowed, PassingSpeed);
    float wish = car.speed <= allowed ? Acceleration * (1 - std::pow(car.speed / allowed, 4.0f))
                                      : -std::min((car.speed - allowed) * 2, Braking * 1.5f);
    if (leader.gap < 100) {
        const float closing =
            car.speed * (car.speed - leader.speed) / (2 * std::sqrt(Acceleration * Braking));
        // The gap it wants: at 10 m/s behind someone equally fast 2 + 13 = 15 m, behind a standing
        // one about 24 m more. At just that gap the acceleration is 0, and closer it turns into
        // braking.
        const float wanted = StandingGap + std::max(car.speed * Headway + closing, 0.0f);
        const float part = wanted / std::max(leader.gap, 0.1f);
        wish = std::min(wish, Acceleration * (1 - part * part));
    }
    car.acceleration = std::max(wish, -HardestBraking);
    car.speed = std::max(car.speed + car.acceleration * seconds, 0.0f);
    car.place += car.speed * seconds;
    car.standing += seconds;
    car.covered += car.speed * seconds;
    // Creeping on by a few centimetres doesn't reset the waiting time, or patience would never run
    // out in a queue.
    if (car.covered > Somewhere)
        car.standing = car.covered = 0;
}

void TrafficFlow::SteerAside(TrafficCar& car, float seconds)
{
    // At most 0.6 m sideways for each metre driven, so a standing car doesn't slide.
    const float most = 0.6f * std::max(car.speed, 0.0f) * seconds;
    car.aside += std::clamp(car.wishedAside - car.aside, -most, most);
}

void TrafficFlow::Advance(TrafficCar& car)
{
    if (const Lane& lane = LaneAt(car.way[1]); car.place >= lane.length) {
        car.place -= lane.length;
        // The right side is built from the old way before it is assigned. If the new choice leads
        // to a closure, it chooses once more while it still can.
        car.way = {car.way[1], car.way[2], car.way[3], ChooseNext(car.way[3])};
        if (LeadsToClosed(car))
            ChooseWay(car);
    }
    // The claim lasts until the rear is half a metre clear of the turn: for a car of 4 m, 2.5 m
    // into the next lane.
    const bool hasLeftTurn = car.claimedTurn == car.way[0] && car.place > car.length / 2 + 0.5f;
    if (hasLeftTurn)
        car.claimedTurn = -1;
}

void TrafficFlow::Step(float seconds)
{
    time += seconds;
    for (TrafficCar& car : cars) {
        if (!car.isOn)
            continue;
        if (car.turning > 0) {
            DriveRound(car, seconds);
            continue;
        }
        if (car.backing > 0) {
            car.action = TrafficAction::AvoidingObstacle;
            BackOff(car, seconds);
            continue;
        }
        Leader leader = FindLeader(car);
        car.action = leader.gap < 15 ? TrafficAction::Following : TrafficAction::Driving;
        // The nearer of the two counts. It is settled before WatchCrossing, which leaves the line
        // alone if something stands in front of it.
        if (car.obstacle < leader.gap) {
            leader = {car.obstacle, car.obstacleSpeed};
            car.action = TrafficAction::AvoidingObstacle;
        }
        WatchCrossing(car, leader);
        Drive(car, leader, seconds);
        SteerAside(car, seconds);
        Advance(car);
    }
}
