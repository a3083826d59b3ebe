#include "engine/nav/NavIslands.h"

#include "engine/nav/NavTiles.h"
#include "engine/nav/TileCompressor.h"

#include <recastnavigation/DetourTileCacheBuilder.h>

#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <stdexcept>

namespace {

using TileName = std::array<int, 3>; // column, row, layer
using Polygon = std::vector<Vec2>;

void Require(dtStatus status)
{
    if (dtStatusFailed(status))
        throw std::runtime_error("the walkable ground can't be baked: a damaged tile");
}

Polygon OutlineOf(const dtMeshTile& tile, const dtPoly& poly)
{
    Polygon outline;
    for (int i = 0; i < poly.vertCount; ++i)
        outline.emplace_back(tile.verts[3 * poly.verts[i]], tile.verts[3 * poly.verts[i] + 2]);
    return outline;
}

float AreaOf(const Polygon& polygon)
{
    float twice = 0;
    for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++)
        twice += polygon[before].x * polygon[i].y - polygon[i].x * polygon[before].y;
    return std::abs(twice) / 2;
}

bool Holds(const Polygon& polygon, const Vec2& point)
{
    bool isInside = false;
    for (size_t i = 0, before = polygon.size() - 1; i < polygon.size(); before = i++) {
        const Vec2 &a = polygon[before], &b = polygon[i];
        if ((a.y > point.y) != (b.y > point.y) && point.x < (b.x - a.x) * (point.y - a.y) / (b.y - a.y) + a.x)
            isInside = !isInside;
    }
    return isInside;
}

// The numbers of the polygons that hang together with the largest part of the ground, for each tile.
void AddMainland(const dtNavMesh& mesh, std::map<TileName, std::set<int>>& mainland)
{
    std::set<dtPolyRef> seen;
    std::vector<dtPolyRef> largest;
    float largestArea = 0;
    for (int i = 0; i < mesh.getMaxTiles(); ++i) {
        const dtMeshTile* tile = mesh.getTile(i);
        for (int k = 0; tile->header && k < tile->header->polyCount; ++k) {
            std::vector<dtPolyRef> part{mesh.getPolyRefBase(tile) | dtPolyRef(k)};
            if (!seen.insert(part[0]).second)
                continue;
            float area = 0;
            for (size_t next = 0; next < part.size(); ++next) {
                const dtMeshTile* at;
                const dtPoly* poly;
                mesh.getTileAndPolyByRefUnsafe(part[next], &at, &poly);
                area += AreaOf(OutlineOf(*at, *poly));
                for (unsigned link = poly->firstLink; link != DT_NULL_LINK; link = at->links[link].next)
                    if (at->links[link].ref && seen.insert(at->links[link].ref).second)
                        part.push_back(at->links[link].ref);
            }
            if (area > largestArea) {
                largestArea = area;
                largest = std::move(part);
            }
        }
    }
    for (const dtPolyRef ref : largest) {
        const dtMeshTile* tile;
        const dtPoly* poly;
        mesh.getTileAndPolyByRefUnsafe(ref, &tile, &poly);
        mainland[{tile->header->x, tile->header->y, tile->header->layer}].insert(int(poly - tile->polys));
    }
}

// Of each tile the cells that hang together go or stay as one.
void ClearIslands(NavTile& tile, const NavSettings& settings, const std::vector<Polygon>& mainland)
{
    dtTileCacheAlloc allocator;
    TileCompressor compressor;
    dtTileCacheLayer* layer = nullptr;
    Require(dtDecompressTileCacheLayer(&allocator, &compressor, tile.heights.data(), int(tile.heights.size()),
                                       &layer));
    const int width = layer->header->width, depth = layer->header->height;
    std::vector<bool> isSeen(size_t(width) * size_t(depth));
    bool isAnyLeft = false;
    for (int first = 0; first < width * depth; ++first) {
        if (layer->areas[first] == DT_TILECACHE_NULL_AREA || isSeen[size_t(first)])
            continue;
        std::vector<int> part{first};
        isSeen[size_t(first)] = true;
        bool isMainland = false;
        for (size_t next = 0; next < part.size(); ++next) {
            const int x = part[next] % width, z = part[next] / width;
            const Vec2 middle = Vec2(layer->header->bmin[0], layer->header->bmin[2]) +
                                (Vec2(float(x), float(z)) + 0.5f) * settings.cellSize;
            isMainland = isMainland || std::ranges::any_of(mainland, [&middle](const Polygon& polygon) {
                             return Holds(polygon, middle);
                         });
            constexpr std::array<std::array<int, 2>, 4> sides{{{-1, 0}, {0, 1}, {1, 0}, {0, -1}}};
            for (size_t side = 0; side < sides.size(); ++side) {
                const int toX = x + sides[side][0], toZ = z + sides[side][1];
                if (!(layer->cons[part[next]] >> side & 1) || toX < 0 || toZ < 0 || toX >= width ||
                    toZ >= depth)
                    continue;
                const int cell = toZ * width + toX;
                if (layer->areas[cell] != DT_TILECACHE_NULL_AREA && !isSeen[size_t(cell)]) {
                    isSeen[size_t(cell)] = true;
                    part.push_back(cell);
                }
            }
        }
        isAnyLeft = isAnyLeft || isMainland;
        for (const int cell : part)
            if (!isMainland)
                layer->areas[cell] = DT_TILECACHE_NULL_AREA;
    }

    unsigned char* packed = nullptr;
    int size = 0;
    const dtStatus status = dtBuildTileCacheLayer(&compressor, layer->header, layer->heights, layer->areas,
                                                  layer->cons, &packed, &size);
    dtFreeTileCacheLayer(&allocator, layer);
    Require(status);
    tile.heights.assign(packed, packed + size);
    dtFree(packed);
    if (isAnyLeft)
        tile.polygons = MakeTilePolygons(settings, tile.heights);
    else
        tile.heights.clear();
}

}

void RemoveIslands(NavData& data)
{
    NavTiles tiles(std::make_shared<NavData>(data));
    std::map<TileName, std::set<int>> mainland;
    AddMainland(tiles.Mesh(), mainland);
    for (const NavPieceInfo& piece : data.pieces) { // each opens other ways
        tiles.SetPiece(piece.name, piece.position, true);
        tiles.Finish();
        AddMainland(tiles.Mesh(), mainland);
    }

    std::map<std::array<int, 2>, uint64_t> pieces;
    for (const NavTile& tile : data.tiles)
        pieces[{tile.x, tile.z}] |= tile.pieces;
    for (NavTile& tile : data.tiles) {
        if (pieces[{tile.x, tile.z}] || tile.heights.empty() || tile.polygons.empty())
            continue;
        const auto* header = reinterpret_cast<const dtMeshHeader*>(tile.polygons.data());
        const std::set<int>& kept = mainland[{tile.x, tile.z, header->layer}];
        if (int(kept.size()) == header->polyCount)
            continue;
        const dtMeshTile* open = tiles.Mesh().getTileAt(tile.x, tile.z, header->layer);
        std::vector<Polygon> polygons;
        for (const int number : kept)
            polygons.push_back(OutlineOf(*open, open->polys[number]));
        ClearIslands(tile, data.settings, polygons);
    }
    std::erase_if(data.tiles, [&pieces](const NavTile& tile) {
        return !pieces[{tile.x, tile.z}] && tile.heights.empty();
    });
}
