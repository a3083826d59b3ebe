#include "packages/traffic/RoadNetwork.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

#include <algorithm>
#include <limits>
#include <queue>

RECORD(RoadNetwork::Lane)
{
    FIELD(road);
    FIELD(points);
    FIELD(speed);
    FIELD(rule);
    FIELD(crossing);
    FIELD(phase);
    FIELD(next);
}

RECORD(RoadNetwork::Yard)
{
    FIELD(from);
    FIELD(to);
    FIELD(gates);
}

RECORD(RoadNetwork)
{
    FIELD(lanes);
    FIELD(yards);
}

static const RecordAsset<RoadNetwork> asset("RoadNetwork");

float RoadNetwork::LengthOf(int32_t lane) const
{
    const std::vector<Vec3>& points = lanes[size_t(lane)].points;
    float length = 0;
    for (size_t i = 1; i < points.size(); ++i)
        length += glm::distance(points[i - 1], points[i]);
    return length;
}

Pose RoadNetwork::PoseAt(int32_t lane, float along) const
{
    const std::vector<Vec3>& points = lanes[size_t(lane)].points;
    size_t i = 1;
    float length = glm::distance(points[0], points[1]);
    while (along > length && i + 1 < points.size()) {
        along -= length;
        ++i;
        length = glm::distance(points[i - 1], points[i]);
    }
    const Vec3 way = points[i] - points[i - 1];
    return {points[i - 1] + way * std::clamp(along / length, 0.0f, 1.0f), Space::LookAlong(way)};
}

static RoadNetwork::Place NearestOn(const RoadNetwork& network, int32_t lane, const Vec3& position)
{
    RoadNetwork::Place nearest{lane, 0, std::numeric_limits<float>::max()};
    const std::vector<Vec3>& points = network.lanes[size_t(lane)].points;
    float before = 0;
    for (size_t i = 1; i < points.size(); ++i) {
        const Vec3 way = points[i] - points[i - 1];
        const float length = glm::length(way);
        const float share =
            std::clamp(glm::dot(position - points[i - 1], way) / (length * length), 0.0f, 1.0f);
        const float away = glm::distance(position, points[i - 1] + way * share);
        if (away < nearest.away)
            nearest = {lane, before + length * share, away};
        before += length;
    }
    return nearest;
}

RoadNetwork::Place RoadNetwork::Nearest(const Vec3& position) const
{
    Place nearest{-1, 0, std::numeric_limits<float>::max()};
    for (size_t lane = 0; lane < lanes.size(); ++lane)
        if (const Place place = NearestOn(*this, int32_t(lane), position); place.away < nearest.away)
            nearest = place;
    return nearest;
}

std::vector<RoadNetwork::Place> RoadNetwork::Around(const Vec3& position, float further) const
{
    std::vector<Place> places;
    float least = std::numeric_limits<float>::max();
    for (size_t lane = 0; lane < lanes.size(); ++lane)
        if (!lanes[lane].road.empty()) {
            places.push_back(NearestOn(*this, int32_t(lane), position));
            least = std::min(least, places.back().away);
        }
    std::erase_if(places, [&](const Place& place) { return place.away > least + further; });
    return places;
}

const RoadNetwork::Yard* RoadNetwork::YardAt(const Vec3& position) const
{
    const auto yard = std::ranges::find_if(yards, [&position](const Yard& each) {
        return position.x > each.from.x && position.x < each.to.x && position.z > each.from.y &&
               position.z < each.to.y;
    });
    return yard == yards.end() ? nullptr : &*yard;
}

std::vector<int32_t> RoadNetwork::Route(const Place& from, const Place& to) const
{
    if (from.lane < 0 || to.lane < 0)
        return {};
    if (from.lane == to.lane && from.along <= to.along)
        return {from.lane};
    const auto timeOf = [this](int32_t lane) { return LengthOf(lane) / lanes[size_t(lane)].speed; };
    std::vector<float> times(lanes.size(), std::numeric_limits<float>::max()); // until the lane is left
    std::vector<int32_t> before(lanes.size(), -1);
    using Reached = std::pair<float, int32_t>;
    std::priority_queue<Reached, std::vector<Reached>, std::greater<>> open;
    open.emplace(0.0f, from.lane); // may come back to it: what lies behind counts anew
    while (!open.empty()) {
        const auto [time, lane] = open.top();
        open.pop();
        if (lane == to.lane && before[size_t(lane)] >= 0)
            break;
        for (const int32_t next : lanes[size_t(lane)].next) {
            const float later = time + timeOf(next);
            if (later < times[size_t(next)]) {
                times[size_t(next)] = later;
                before[size_t(next)] = lane;
                open.emplace(later, next);
            }
        }
    }
    if (before[size_t(to.lane)] < 0)
        return {};
    std::vector<int32_t> route{to.lane};
    do
        route.push_back(before[size_t(route.back())]);
    while (route.back() != from.lane);
    std::ranges::reverse(route);
    return route;
}
