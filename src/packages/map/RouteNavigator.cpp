#include "packages/map/RouteNavigator.h"

#include "engine/content/Content.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "packages/map/RouteLine.h"
#include "packages/map/TownMap.h"
#include "packages/traffic/RoadNetwork.h"

KIND(RouteNavigator, Component)
{
    ORDER(1);
    FIELD(map);
    FIELD(line);
    FIELD(lineColor);
}

static constexpr float FindsAnewAfter = 8; // metres
static constexpr float RoadWidth = 9;      // to the lanes on its other side

void RouteNavigator::SetTarget(const Vec3& point)
{
    target = map->routeTarget = point;
    TintLine(lineColorOverride.value_or(lineColor));
    FindRoute();
}

void RouteNavigator::Stop()
{
    target.reset();
    map->routeTarget.reset();
    way.clear();
    length = 0;
    line->SetPoints({});
}

void RouteNavigator::TintLine(const Color& color) const
{
    line->SetColor(color);
}

void RouteNavigator::OnLateFrame()
{
    if (target && map->followed && glm::distance(map->followed->Position(), foundFrom) > FindsAnewAfter)
        FindRoute();
}

static float LengthOf(const std::vector<Vec3>& way)
{
    float length = 0;
    for (size_t i = 1; i < way.size(); ++i)
        length += glm::distance(way[i - 1], way[i]);
    return length;
}

// The lanes' points between the two places, and these themselves.
static std::vector<Vec3> PointsOf(const RoadNetwork& roads, const std::vector<int32_t>& route,
                                  const RoadNetwork::Place& from, const RoadNetwork::Place& to)
{
    std::vector<Vec3> way;
    for (size_t i = 0; i < route.size(); ++i) {
        const std::vector<Vec3>& points = roads.lanes[size_t(route[i])].points;
        const float begin = i == 0 ? from.along : 0;
        const float end = i + 1 == route.size() ? to.along : std::numeric_limits<float>::max();
        if (i == 0)
            way.push_back(roads.PoseAt(route[i], begin).position);
        float along = 0;
        for (size_t k = 0; k < points.size(); ++k) {
            along += k > 0 ? glm::distance(points[k - 1], points[k]) : 0;
            if (along > begin && along < end)
                way.push_back(points[k]);
        }
        if (i + 1 == route.size())
            way.push_back(roads.PoseAt(route[i], end).position);
    }
    return way;
}

// On the nearest road, in both directions: the way leads over no corner between two of them.
// On a crossing on all of its roads: there one turns into any.
static std::vector<RoadNetwork::Place> NearestRoad(const RoadNetwork& roads, const Vec3& point)
{
    const std::string& nearest = roads.lanes[size_t(roads.Nearest(point).lane)].road;
    std::vector<RoadNetwork::Place> places = roads.Around(point, RoadWidth);
    if (!nearest.empty())
        std::erase_if(places, [&](const RoadNetwork::Place& place) {
            return roads.lanes[size_t(place.lane)].road != nearest;
        });
    return places;
}

// Also from or to the other side of a road.
static std::vector<Vec3> WayAlongRoads(const RoadNetwork& roads, const Vec3& from, const Vec3& to)
{
    std::vector<Vec3> best;
    for (const RoadNetwork::Place& begin : NearestRoad(roads, from))
        for (const RoadNetwork::Place& end : NearestRoad(roads, to)) {
            std::vector<Vec3> way = PointsOf(roads, roads.Route(begin, end), begin, end);
            if (way.size() > 1 && (best.empty() || LengthOf(way) < LengthOf(best)))
                best = std::move(way);
        }
    return best;
}

std::vector<Vec3> RouteNavigator::FindWay(const RoadNetwork& roads, const Vec3& from, const Vec3& to)
{
    const RoadNetwork::Yard *left = roads.YardAt(from), *entered = roads.YardAt(to);
    if (left && left == entered)
        return {};
    std::vector<Vec3> best;
    for (const Vec3& out : left ? left->gates : std::vector{from})
        for (const Vec3& in : entered ? entered->gates : std::vector{to}) {
            std::vector<Vec3> way = WayAlongRoads(roads, out, in);
            if (way.empty())
                continue;
            if (left)
                way.insert(way.begin(), {from, out});
            if (entered)
                way.insert(way.end(), {in, to});
            if (best.empty() || LengthOf(way) < LengthOf(best))
                best = std::move(way);
        }
    return best;
}

void RouteNavigator::FindRoute()
{
    if (!map->followed)
        return;
    if (!roads)
        roads = Content::Load<RoadNetwork>("RoadNetwork");
    foundFrom = map->followed->Position();
    way = FindWay(*roads, foundFrom, *target);
    length = LengthOf(way);
    std::vector<Vec2> points;
    for (const Vec3& point : way)
        points.push_back((Vec2(point.x, point.z) - map->chartFrom) / (map->chartTo - map->chartFrom));
    line->SetPoints(std::move(points));
}
