#include "engine/nav/Navigation.h"

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/NavPiece.h"
#include "engine/nav/NavTiles.h"
#include "engine/nav/WayFinder.h"

#include <recastnavigation/DetourCrowd.h>

#include <array>
#include <memory>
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

std::optional<Vec3> Navigation::FirstTurn(const Vec3& from, const Vec3& to)
{
    constexpr float Reach[] = {4, 3, 4}, Passed = 1.5f; // metres
    constexpr float Post = 0.15f;                       // of a detour: he goes straight past it
    if (!ground)
        return std::nullopt;
    const dtQueryFilter filter;
    dtNavMeshQuery& query = *ground->query;
    dtPolyRef first = 0, last = 0;
    Vec3 start, end;
    query.findNearestPoly(&from.x, Reach, &filter, &first, &start.x);
    query.findNearestPoly(&to.x, Reach, &filter, &last, &end.x);
    std::array<dtPolyRef, 256> way;
    int length = 0, turns = 0;
    if (!first || !last ||
        dtStatusFailed(
            query.findPath(first, last, &start.x, &end.x, &filter, way.data(), &length, way.size())))
        return std::nullopt;
    std::array<Vec3, 8> corners; // he stands at the first one, and the last one isn't a turn
    query.findStraightPath(&start.x, &end.x, way.data(), length, &corners[0].x, nullptr, nullptr, &turns,
                           corners.size());
    const auto across = [](const Vec3& a, const Vec3& b) {
        return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
    };
    for (int i = 1; i < turns - 1; ++i) {
        const float away = across(from, corners[i]), next = across(corners[i], corners[i + 1]);
        if (away > Passed && away + next - across(from, corners[i + 1]) > Post)
            return corners[i];
    }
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
