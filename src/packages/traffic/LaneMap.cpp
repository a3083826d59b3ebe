#include "packages/traffic/LaneMap.h"

#include "packages/traffic/RoadNetwork.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Comfort = 2.2f;   // m/s² in bends
constexpr float Braking = 1.8f;   // m/s² before them
constexpr float NearLanes = 2.3f; // metres within which two cars would touch

// Bends are measured over a few metres: a corner in the line is no bend of that sharpness.
void LimitSpeeds(Lane& lane, float speed)
{
    lane.speeds.assign(lane.points.size(), speed);
    const size_t reach = size_t(std::max(std::lround(3 / lane.step), 1l));
    for (size_t i = reach; i + reach < lane.points.size(); ++i) {
        const Vec3 before = lane.points[i] - lane.points[i - reach];
        const Vec3 after = lane.points[i + reach] - lane.points[i];
        const float turn = glm::radians(Space::AngleBetween(before, after));
        if (turn > 0.001f)
            lane.speeds[i] = std::min(speed, std::sqrt(Comfort * float(reach) * lane.step / turn));
    }
    for (size_t i = lane.speeds.size() - 1; i-- > 0;) {
        const float after = lane.speeds[i + 1];
        lane.speeds[i] = std::min(lane.speeds[i], std::sqrt(after * after + 2 * Braking * lane.step));
    }
}

Lane MakeLane(const RoadNetwork& network, int32_t index)
{
    const RoadNetwork::Lane& drawn = network.lanes[size_t(index)];
    Lane lane;
    lane.next = drawn.next;
    lane.isTurn = drawn.road.empty();
    lane.length = network.LengthOf(index);
    const int32_t count = std::max(int32_t(std::lround(lane.length)), 2);
    lane.step = lane.length / float(count);
    for (int32_t i = 0; i <= count; ++i)
        lane.points.push_back(network.PoseAt(index, lane.step * float(i)).position);
    LimitSpeeds(lane, drawn.speed / 3.6f);
    return lane;
}

int32_t FindOpposite(const RoadNetwork& network, size_t lane)
{
    const std::string& road = network.lanes[lane].road;
    for (size_t i = 0; i < network.lanes.size() && !road.empty(); ++i)
        if (i != lane && network.lanes[i].road == road)
            return int32_t(i);
    return -1;
}

bool DoMeet(const Lane& one, const Lane& other)
{
    return std::ranges::any_of(one.points, [&](const Vec3& a) {
        return std::ranges::any_of(other.points,
                                   [&](const Vec3& b) { return glm::distance(a, b) < NearLanes; });
    });
}

}

Vec3 Lane::At(float metres) const
{
    const float place = std::clamp(metres / step, 0.0f, float(points.size() - 1) - 0.001f);
    const size_t index = size_t(place);
    return glm::mix(points[index], points[index + 1], place - float(index));
}

float Lane::SpeedAt(float metres) const
{
    return speeds[std::min(size_t(std::max(metres, 0.0f) / step + 0.5f), speeds.size() - 1)];
}

LaneMap::LaneMap(const RoadNetwork& network)
{
    for (size_t i = 0; i < network.lanes.size(); ++i)
        lanes.push_back(MakeLane(network, int32_t(i)));
    for (size_t i = 0; i < lanes.size(); ++i)
        lanes[i].opposite = FindOpposite(network, i);

    for (size_t i = 0; i < lanes.size(); ++i) {
        const RoadNetwork::Lane& from = network.lanes[i];
        if (lanes[i].isTurn)
            continue;
        for (const int32_t next : from.next) {
            Lane& turn = lanes[size_t(next)];
            const Vec3 heading = turn.points[1] - turn.points[0];
            const Vec3 arriving = turn.points.back() - turn.points[turn.points.size() - 2];
            const float bend = Space::DeltaAngle(Space::YawTowards(heading), Space::YawTowards(arriving));
            turn.side = bend < -45 ? -1 : bend > 45 ? 1 : 0;
            turn.givesWay = from.rule == RoadNetwork::Rule::GiveWay;
            turn.lights = from.rule == RoadNetwork::Rule::Lights ? from.crossing : -1;
            turn.phase = from.phase;
        }
    }
    for (size_t one = 0; one < lanes.size(); ++one)
        for (size_t other = 0; other < lanes.size(); ++other) {
            const bool areAtOneCrossing = one != other && lanes[one].isTurn && lanes[other].isTurn &&
                                          network.lanes[one].crossing == network.lanes[other].crossing;
            if (areAtOneCrossing && DoMeet(lanes[one], lanes[other]))
                lanes[one].conflicts.push_back(int32_t(other));
        }
}
