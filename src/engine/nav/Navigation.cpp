#include "engine/nav/Navigation.h"

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/NavPiece.h"
#include "engine/nav/NavTiles.h"
#include "engine/nav/WayFinder.h"

#include <recastnavigation/DetourCrowd.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <span>
#include <stdexcept>

namespace {

constexpr int FewestAgents = 128; // what the crowd has room for at first
constexpr float RoadCost = 8;     // people go so much further on the pavement

struct Ground {
    NavTiles tiles;
    dtNavMeshQuery* query = dtAllocNavMeshQuery();
    dtCrowd* crowd = dtAllocCrowd();
    std::unique_ptr<WayFinder> ways;

    explicit Ground(std::shared_ptr<const NavData> data) : tiles(std::move(data)) {}
    ~Ground()
    {
        dtFreeCrowd(crowd);
        dtFreeNavMeshQuery(query);
    }

    void MakeCrowd(int mostAgents)
    {
        constexpr float WidestAgent = 0.6f;
        if (!crowd->init(mostAgents, WidestAgent, &tiles.Mesh()))
            throw std::runtime_error("no memory for the crowd");
        crowd->getEditableFilter(0)->setAreaCost(int(NavArea::Road), RoadCost);
    }
};

std::unique_ptr<Ground> ground;

void Update()
{
    if (!ground)
        return;
    if (ground->tiles.Update())
        NavAgent::CheckWays();
    ground->ways->Work();
    NavAgent::HandOverWays();
    const float frame = Clock::GameFrame();
    if (frame > 1e-5f)
        ground->crowd->update(frame, nullptr);
    NavAgent::FollowCrowd();
}

const Loop::Hook update(Loop::Moment::BeforeSteps, 50, &Update);

}

void Navigation::Open(NavData data)
{
    Open(std::make_shared<const NavData>(std::move(data)));
}

void Navigation::Open(std::shared_ptr<const NavData> data)
{
    Close();
    auto opened = std::make_unique<Ground>(std::move(data));
    if (dtStatusFailed(opened->query->init(&opened->tiles.Mesh(), 4096)))
        throw std::runtime_error("no memory for the walkable ground");
    opened->MakeCrowd(FewestAgents);
    opened->ways = std::make_unique<WayFinder>(opened->tiles.Mesh(), *opened->crowd->getFilter(0));
    ground = std::move(opened);
    NavPiece::PutAll();
    ground->tiles.Finish();
    NavAgent::JoinCrowd();
}

void Navigation::Close()
{
    NavAgent::LeaveCrowd();
    ground.reset();
}

bool Navigation::IsOpen()
{
    return ground != nullptr;
}

std::optional<Vec3> Navigation::NearestPoint(const Vec3& point, float range)
{
    if (!ground || !Space::IsFinite(point))
        return std::nullopt;
    const float reach[3] = {range, range, range};
    const dtQueryFilter filter;
    dtPolyRef polygon = 0;
    Vec3 nearest;
    ground->query->findNearestPoly(&point.x, reach, &filter, &polygon, &nearest.x);
    if (!polygon || glm::distance(point, nearest) > range)
        return std::nullopt;
    return nearest;
}

bool Navigation::IsOnMesh(const Vec3& point)
{
    const auto nearest = NearestPoint(point, 0.6f);
    return nearest && glm::distance(Vec2(point.x, point.z), Vec2(nearest->x, nearest->z)) < 0.1f;
}

// Whoever stands in a narrow room may be nearer to the ground outside its wall than to where people walk in
// it.
static dtPolyRef FindOnOwnFloor(const dtNavMeshQuery& query, const Vec3& from, Vec3& nearest)
{
    constexpr float Reach[] = {2, 0.4f, 2}; // metres
    const dtQueryFilter filter;
    std::array<dtPolyRef, 128> around;
    int count = 0;
    query.queryPolygons(&from.x, Reach, &filter, around.data(), &count, around.size());
    dtPolyRef best = 0;
    float least = 0;
    for (const dtPolyRef polygon : std::span(around).first(count)) {
        Vec3 point;
        bool isUnderHim = false;
        if (dtStatusFailed(query.closestPointOnPoly(polygon, &from.x, &point.x, &isUnderHim)) ||
            from.y - point.y > Reach[1])
            continue;
        const float away = isUnderHim ? std::max(std::abs(point.y - from.y) - Reach[1], 0.0f)
                                      : glm::distance(from, point); // steps are above the ground before them
        if (!best || away < least) {
            best = polygon;
            least = away;
            nearest = point;
        }
    }
    return best;
}

using Corners = std::array<Vec3, 8>; // he sets out from the first one, and the last one isn't a turn

static int FindCorners(const dtNavMeshQuery& query, const Vec3& from, const Vec3& to, Corners& corners)
{
    constexpr float Reach[] = {4, 3, 4}; // metres
    const dtQueryFilter filter;
    Vec3 start, end;
    dtPolyRef first = FindOnOwnFloor(query, from, start), last = 0;
    if (!first)
        query.findNearestPoly(&from.x, Reach, &filter, &first, &start.x);
    query.findNearestPoly(&to.x, Reach, &filter, &last, &end.x);
    std::array<dtPolyRef, 256> way;
    int length = 0, count = 0;
    if (!first || !last ||
        dtStatusFailed(
            query.findPath(first, last, &start.x, &end.x, &filter, way.data(), &length, way.size())))
        return 0;
    query.findStraightPath(&start.x, &end.x, way.data(), length, &corners[0].x, nullptr, nullptr, &count,
                           corners.size());
    return count;
}

static float Across(const Vec3& a, const Vec3& b)
{
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

static float Detour(const Vec3& from, const Vec3& over, const Vec3& to)
{
    return Across(from, over) + Across(over, to) - Across(from, to);
}

static Vec3 Along(const Vec3& from, const Vec3& to, float length)
{
    const float whole = Across(from, to);
    return whole > 0 ? glm::mix(from, to, std::clamp(length / whole, 0.0f, 1.0f)) : from;
}

static bool IsOnLeg(const Vec3& point, const Vec3& from, const Vec3& to)
{
    constexpr float Reach = 0.5f; // metres
    const Vec2 leg(to.x - from.x, to.z - from.z), begun(point.x - from.x, point.z - from.z);
    const float done = glm::dot(leg, begun) / std::max(glm::length(leg), 0.01f);
    return Across(point, Along(from, to, done)) < Reach;
}

// The part of a straight way that he can walk; none for who stands off the ground.
static float ClearPart(const dtNavMeshQuery& query, const Vec3& from, const Vec3& to)
{
    constexpr float Reach[] = {0.5f, 1, 0.5f}, OnMesh = 0.1f; // metres
    const dtQueryFilter filter;
    dtPolyRef polygon = 0;
    Vec3 start, normal;
    float clear = 0;
    query.findNearestPoly(&from.x, Reach, &filter, &polygon, &start.x);
    if (!polygon || Across(from, start) >= OnMesh ||
        dtStatusFailed(
            query.raycast(polygon, &start.x, &to.x, &filter, &clear, &normal.x, nullptr, nullptr, 0)))
        return 0;
    return std::min(clear, 1.0f);
}

static bool IsClear(const dtNavMeshQuery& query, const Vec3& from, const Vec3& to)
{
    return ClearPart(query, from, to) >= 1;
}

// He can go straight to where one stands beside a thing, but straight at the thing itself is a wall.
static bool IsHeldBefore(const dtNavMeshQuery& query, const Vec3& from, const Vec3& thing, const Vec3& beside)
{
    constexpr float Short = 0.5f; // metres: from there he reaches it as well
    const float left = (1 - ClearPart(query, from, thing)) * Across(from, thing);
    return left < Across(from, thing) && left > Across(beside, thing) + Short;
}

// A post or a bag in the open, which he could as well pass on its other side. Beside a door is a wall.
static bool IsRoundSomethingSmall(const dtNavMeshQuery& query, const Vec3& from, const Vec3& turn,
                                  const Vec3& next)
{
    constexpr float Widest = 2.5f, Step = 0.25f; // metres, with the room that he needs himself
    const Vec3 onLine = Along(from, next, Across(from, turn));
    const float aside = Across(onLine, turn);
    if (aside <= 0)
        return false;
    for (float width = aside + Step; width <= Widest; width += Step) { // a stall may stand close to the post
        const Vec3 otherSide = turn + (onLine - turn) * (width / aside);
        if (IsClear(query, from, otherSide) && IsClear(query, otherSide, next))
            return true;
    }
    return false;
}

// Beside a door the next step would take him past it, and so would the one back. From before it he goes
// straight in.
static Vec3 BeforeSharp(const dtNavMeshQuery& query, const Vec3& from, const Vec3& turn, const Vec3& next)
{
    constexpr float Beside = 5, Room = 1.5f, Sharp = 55; // metres, metres, degrees
    Vec3 before = turn + (turn - next) * (Room / std::max(Across(turn, next), 0.01f));
    before.y = turn.y;
    const float bend =
        std::abs(Space::DeltaAngle(Space::YawTowards(turn - from), Space::YawTowards(next - turn)));
    return Across(from, turn) < Beside && bend > Sharp && IsClear(query, before, next) ? before : turn;
}

std::optional<Vec3> Navigation::FirstTurn(const Vec3& from, const Vec3& to)
{
    constexpr float Near = 1.5f;   // metres: the next step takes him past a turn there, so he is led round it
    constexpr float PastSmall = 4; // he steps aside a little, and no further
    constexpr float Post = 0.15f;  // of a detour: he goes straight past it
    Corners corners;
    const int count = ground ? FindCorners(*ground->query, from, to, corners) : 0;
    if (count < 2)
        return std::nullopt;
    // Where people aren't to walk, such as under a washing line, the way may begin on the wrong side of him.
    int next = 1;
    for (int i = 1; i < count - 1; ++i)
        if (IsOnLeg(from, corners[i], corners[i + 1]))
            next = i + 1;
    for (int i = next; i < count - 1; ++i) {
        const Vec3 &turn = corners[i], &then = corners[i + 1];
        if (Detour(from, turn, then) <= Post || IsClear(*ground->query, from, then))
            continue;
        const float away = Across(from, turn);
        const bool isSmall = IsRoundSomethingSmall(*ground->query, from, turn, then);
        if (away <= Near)
            return Along(turn, then, (isSmall ? PastSmall : Near) - away);
        if (!isSmall)
            return BeforeSharp(*ground->query, from, turn, then);
    }
    if (next == 1 && Detour(from, corners[0], corners[1]) > Post) { // he leans on what he has to get round
        const Vec3 beside(corners[0].x, from.y, corners[0].z);      // a kerb between them would add up
        return from + (beside - from) * (Near / Across(from, beside));
    }
    if (IsHeldBefore(*ground->query, from, to, corners[count - 1]))
        return corners[count - 1];
    return std::nullopt;
}

void Navigation::FinishChanges()
{
    if (ground && ground->tiles.Finish())
        NavAgent::CheckWays();
}

Navigation::ObstacleId Navigation::AddObstacle(const Vec3& center, const Vec3& halfSize, float yawDegrees)
{
    if (!ground)
        return 0;
    // The ground was narrowed by the agents' radius before, so what stands on it has to be as much larger.
    const float radius = ground->tiles.Settings().agentRadius;
    return ground->tiles.Cut({center, halfSize + Vec3(radius, 0, radius), yawDegrees});
}

void Navigation::RemoveObstacle(ObstacleId id)
{
    if (ground)
        ground->tiles.Mend(id);
}

void Navigation::SetPiece(const std::string& name, const Vec3& position, bool stands)
{
    if (ground)
        ground->tiles.SetPiece(name, position, stands);
}

dtCrowd* Navigation::Crowd()
{
    return ground ? ground->crowd : nullptr;
}

WayFinder* Navigation::Ways()
{
    return ground ? ground->ways.get() : nullptr;
}

void Navigation::EnlargeCrowd()
{
    const int size = ground->crowd->getAgentCount();
    NavAgent::LeaveCrowd();
    ground->MakeCrowd(2 * size);
    NavAgent::JoinCrowd();
}
