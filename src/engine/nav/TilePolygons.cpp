/*
 * Unpacks the stored heights of one tile, takes the boxes out of its walkable area and turns the
 * rest into regions, contours, a polygon mesh and finally the bytes of a Detour tile. Each stage
 * reads what the one before it made, so their order is fixed, and the boxes have to be marked
 * before the regions are built. The working memory belongs to the call, and a stage that fails
 * ends it with an exception.
 */
#include "engine/nav/TilePolygons.h"

#include "engine/nav/NavData.h"
#include "engine/nav/TileCompressor.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>

#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>

namespace {

constexpr unsigned short Walkable = 1;
constexpr float OutlineError = 1.3f; // cells

// The library's release functions want the allocator besides the object, so the deleter carries
// it. The allocator has to outlive each pointer, which is why MakeTilePolygons declares it first.
template <auto release>
struct Releaser {
    dtTileCacheAlloc* allocator;
    template <class T>
    void operator()(T* object) const
    {
        release(allocator, object);
    }
};
using Layer = std::unique_ptr<dtTileCacheLayer, Releaser<&dtFreeTileCacheLayer>>;
using Contours = std::unique_ptr<dtTileCacheContourSet, Releaser<&dtFreeTileCacheContourSet>>;
using Mesh = std::unique_ptr<dtTileCachePolyMesh, Releaser<&dtFreeTileCachePolyMesh>>;

void Require(dtStatus status)
{
    if (dtStatusFailed(status))
        throw std::runtime_error("a damaged tile of the walkable ground");
}

void CutOut(const NavBox& box, const NavSettings& settings, dtTileCacheLayer& layer)
{
    // How the library wants a turn about the vertical.
    const float half = glm::radians(box.yaw) / 2;
    // These are -sin(yaw)/2 and cos(yaw)/2, written with the half angle: a yaw of 0 gives 0 and
    // 0.5, a yaw of 90 gives -0.5 and 0.
    const float turn[2] = {-std::cos(half) * std::sin(half), std::cos(half) * std::cos(half) - 0.5f};
    dtMarkBoxArea(layer, layer.header->bmin, settings.cellSize, settings.cellHeight, &box.center.x,
                  &box.halfSize.x, turn, DT_TILECACHE_NULL_AREA);
}

}

// Half the sides of the upright rectangle around the turned box. Half sizes of 2 and 1 give (2, 1)
// at yaw 0, (1, 2) at 90 and about (2.12, 2.12) at 45.
Vec2 NavBox::Reach() const
{
    const float turn = glm::radians(yaw), along = std::abs(std::cos(turn)), across = std::abs(std::sin(turn));
    return {along * halfSize.x + across * halfSize.z, across * halfSize.x + along * halfSize.z};
}

std::vector<uint8_t> MakeTilePolygons(const NavSettings& settings, std::span<const uint8_t> heights,
                                      std::span<const NavBox> boxes)
{
    dtTileCacheAlloc allocator;
    TileCompressor compressor;
    dtTileCacheLayer* unpacked = nullptr;
    Require(dtDecompressTileCacheLayer(&allocator, &compressor, const_cast<uint8_t*>(heights.data()),
                                       int(heights.size()), &unpacked));
    const Layer layer(unpacked, {&allocator});
    for (const NavBox& box : boxes)
        CutOut(box, settings, *layer);

    // Whole cells, rounded down: a step of 0.5 with cells 0.2 high gives 2.
    const int climb = int(settings.stepHeight / settings.cellHeight);
    Require(dtBuildTileCacheRegions(&allocator, *layer, climb));
    const Contours contours(dtAllocTileCacheContourSet(&allocator), {&allocator});
    Require(dtBuildTileCacheContours(&allocator, *layer, climb, OutlineError, *contours));
    const Mesh mesh(dtAllocTileCachePolyMesh(&allocator), {&allocator});
    Require(dtBuildTileCachePolyMesh(&allocator, *contours, *mesh));
    // A tile without polygons is a normal result. Detour refuses to build one, and that would be
    // reported below as too many corners.
    if (!mesh->npolys)
        return {};
    // Detour's standard filter passes only polygons that share a flag with it, so one without
    // flags would be closed to everybody.
    std::fill_n(mesh->flags, mesh->npolys, Walkable);

    dtNavMeshCreateParams params{};
    params.verts = mesh->verts;
    params.vertCount = mesh->nverts;
    params.polys = mesh->polys;
    params.polyAreas = mesh->areas;
    params.polyFlags = mesh->flags;
    params.polyCount = mesh->npolys;
    params.nvp = DT_VERTS_PER_POLYGON;
    params.walkableHeight = settings.agentHeight;
    params.walkableRadius = settings.agentRadius;
    params.walkableClimb = settings.stepHeight;
    params.tileX = layer->header->tx;
    params.tileY = layer->header->ty;
    params.tileLayer = layer->header->tlayer;
    params.cs = settings.cellSize;
    params.ch = settings.cellHeight;
    std::copy_n(layer->header->bmin, 3, params.bmin);
    std::copy_n(layer->header->bmax, 3, params.bmax);
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&params, &data, &size))
        throw std::runtime_error("a tile of the walkable ground has too many corners");
    // Copied, because Detour's own allocation has to go back through dtFree.
    std::vector<uint8_t> polygons(data, data + size);
    dtFree(data);
    return polygons;
}
