#include "engine/nav/Navigation.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/NavData.h"
#include "engine/nav/TileCompressor.h"
#include "engine/nav/WayFinder.h"

#include <recastnavigation/DetourCrowd.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourTileCache.h>

#include <cmath>
#include <memory>

namespace {

constexpr int MostObstacles = 512;
constexpr int FewestAgents = 128; // what the crowd has room for at first
constexpr unsigned short Walkable = 1;
constexpr float RoadCost = 8; // people go so much further on the pavement

struct MarkWalkable final : dtTileCacheMeshProcess {
    void process(dtNavMeshCreateParams* params, unsigned char* /*areas*/, unsigned short* flags) override
    {
        std::fill_n(flags, params->polyCount, Walkable);
    }
};

struct Ground {
    dtTileCacheAlloc allocator;
    TileCompressor compressor;
    MarkWalkable marker;
    NavSettings settings;
    dtNavMesh* mesh = dtAllocNavMesh();
    dtNavMeshQuery* query = dtAllocNavMeshQuery();
    dtTileCache* tiles = dtAllocTileCache();
    dtCrowd* crowd = dtAllocCrowd();
    std::unique_ptr<WayFinder> ways;

    ~Ground()
    {
        dtFreeCrowd(crowd);
        dtFreeTileCache(tiles);
        dtFreeNavMeshQuery(query);
        dtFreeNavMesh(mesh);
    }
};

std::unique_ptr<Ground> ground;

void MakeCrowd(Ground& of, int mostAgents)
{
    constexpr float WidestAgent = 0.6f;
    if (!of.crowd->init(mostAgents, WidestAgent, of.mesh))
        throw std::runtime_error("no memory for the crowd");
    of.crowd->getEditableFilter(0)->setAreaCost(int(NavArea::Road), RoadCost);
}

void Update()
{
    if (!ground)
        return;
    // One tile a frame: cars park and leave seldom, and a tile takes a good part of a millisecond.
    bool isUpToDate = true;
    ground->tiles->update(0, ground->mesh, &isUpToDate);
    NavAgent::CheckWays();
    ground->ways->Work();
    NavAgent::HandOverWays();
    const float frame = Clock::GameFrame();
    if (frame > 1e-5f)
        ground->crowd->update(frame, nullptr);
    NavAgent::FollowCrowd();
}

const Loop::Hook update(Loop::Moment::BeforeSteps, 50, &Update);

void Require(dtStatus status, const char* what)
{
    if (dtStatusFailed(status))
        throw std::runtime_error(std::string("the walkable ground can't be opened: ") + what);
}

}

void Navigation::Open(const NavData& data)
{
    Close();
    auto opened = std::make_unique<Ground>();
    opened->settings = data.settings;
    const float tileSize = float(data.settings.tileCells) * data.settings.cellSize;
    const int tileCount = int(data.tiles.size()) + 1;

    dtTileCacheParams cache{};
    std::copy_n(&data.min.x, 3, cache.orig);
    cache.cs = data.settings.cellSize;
    cache.ch = data.settings.cellHeight;
    cache.width = cache.height = data.settings.tileCells;
    cache.walkableHeight = data.settings.agentHeight;
    cache.walkableRadius = data.settings.agentRadius;
    cache.walkableClimb = data.settings.stepHeight;
    cache.maxSimplificationError = 1.3f;
    cache.maxTiles = tileCount;
    cache.maxObstacles = MostObstacles;
    Require(opened->tiles->init(&cache, &opened->allocator, &opened->compressor, &opened->marker),
            "its tiles");

    dtNavMeshParams mesh{};
    std::copy_n(&data.min.x, 3, mesh.orig);
    mesh.tileWidth = mesh.tileHeight = tileSize;
    mesh.maxTiles = tileCount;
    // The library has 22 bits for tiles and polygons together.
    mesh.maxPolys = 1 << (22 - int(std::ceil(std::log2(float(std::max(tileCount, 2))))));
    Require(opened->mesh->init(&mesh), "its mesh");

    for (const std::vector<uint8_t>& tile : data.tiles) {
        unsigned char* copy = static_cast<unsigned char*>(dtAlloc(tile.size(), DT_ALLOC_PERM));
        std::ranges::copy(tile, copy);
        dtCompressedTileRef added = 0;
        if (dtStatusFailed(
                opened->tiles->addTile(copy, int(tile.size()), DT_COMPRESSEDTILE_FREE_DATA, &added))) {
            dtFree(copy);
            throw std::runtime_error("the walkable ground can't be opened: a damaged tile");
        }
        Require(opened->tiles->buildNavMeshTile(added, opened->mesh), "a damaged tile");
    }
    Require(opened->query->init(opened->mesh, 4096), "no memory");
    MakeCrowd(*opened, FewestAgents);
    opened->ways = std::make_unique<WayFinder>(*opened->mesh, *opened->crowd->getFilter(0));
    ground = std::move(opened);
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

void Navigation::FinishChanges()
{
    for (bool isUpToDate = !ground; !isUpToDate;)
        ground->tiles->update(0, ground->mesh, &isUpToDate);
}

Navigation::ObstacleId Navigation::AddObstacle(const Vec3& center, const Vec3& halfSize, float yawDegrees)
{
    if (!ground)
        return 0;
    // The ground was narrowed by the agents' radius before, so what stands on it has to be as much larger.
    const float radius = ground->settings.agentRadius;
    const float half[3] = {halfSize.x + radius, halfSize.y, halfSize.z + radius};
    dtObstacleRef obstacle = 0;
    dtStatus status = ground->tiles->addBoxObstacle(&center.x, half, glm::radians(yawDegrees), &obstacle);
    if (dtStatusFailed(status) && dtStatusDetail(status, DT_BUFFER_TOO_SMALL)) {
        // The library remembers 64 changes at most.
        FinishChanges();
        status = ground->tiles->addBoxObstacle(&center.x, half, glm::radians(yawDegrees), &obstacle);
    }
    if (dtStatusFailed(status)) {
        Log::Warning("No room for another obstacle on the walkable ground");
        return 0;
    }
    return obstacle;
}

void Navigation::RemoveObstacle(ObstacleId id)
{
    if (!ground || !id)
        return;
    const dtStatus status = ground->tiles->removeObstacle(id);
    if (dtStatusFailed(status) && dtStatusDetail(status, DT_BUFFER_TOO_SMALL)) {
        FinishChanges();
        ground->tiles->removeObstacle(id);
    }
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
    MakeCrowd(*ground, 2 * size);
    NavAgent::JoinCrowd();
}
