// From triangles to the tiles of the walkable ground.
#include "engine/nav/NavData.h"
#include "engine/nav/TileCompressor.h"
#include "engine/nav/TilePolygons.h"

#include <recastnavigation/Recast.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <future>
#include <memory>
#include <stdexcept>
#include <thread>

namespace {

// The free function is part of the type, so these pointers carry no deleter of their own. What
// Recast has allocated is released even when Require throws halfway through a tile.
template <auto release>
struct Releaser {
    template <class T>
    void operator()(T* object) const
    {
        release(object);
    }
};
using Heightfield = std::unique_ptr<rcHeightfield, Releaser<&rcFreeHeightField>>;
using Compact = std::unique_ptr<rcCompactHeightfield, Releaser<&rcFreeCompactHeightfield>>;
using Layers = std::unique_ptr<rcHeightfieldLayerSet, Releaser<&rcFreeHeightfieldLayerSet>>;

// Turns the plain false of Recast and Detour into an exception. Thrown on a worker thread, it
// reaches the caller of Bake through the worker's future.
void Require(bool isDone, const char* step)
{
    if (!isDone)
        throw std::runtime_error(std::string("the walkable ground can't be baked: ") + step);
}

// Detour calls the second ground axis y, so z goes into ty, and number tells apart the floors
// above each other at one place. The header keeps width and height in a byte each, which is why
// tileCells has to stay at 255 or below.
std::vector<uint8_t> Pack(const rcHeightfieldLayer& layer, int x, int z, int number)
{
    dtTileCacheLayerHeader header{};
    header.magic = DT_TILECACHE_MAGIC;
    header.version = DT_TILECACHE_VERSION;
    header.tx = x;
    header.ty = z;
    header.tlayer = number;
    std::copy_n(layer.bmin, 3, header.bmin);
    std::copy_n(layer.bmax, 3, header.bmax);
    header.width = uint8_t(layer.width);
    header.height = uint8_t(layer.height);
    header.minx = uint8_t(layer.minx);
    header.maxx = uint8_t(layer.maxx);
    header.miny = uint8_t(layer.miny);
    header.maxy = uint8_t(layer.maxy);
    header.hmin = uint16_t(layer.hmin);
    header.hmax = uint16_t(layer.hmax);
    TileCompressor compressor;
    unsigned char* tile = nullptr;
    int size = 0;
    Require(dtStatusSucceed(dtBuildTileCacheLayer(&compressor, &header, layer.heights, layer.areas,
                                                  layer.cons, &tile, &size)),
            "a tile can't be packed");
    // Detour has allocated the tile with its own allocator, so it is copied out and then given
    // back with dtFree, not with delete.
    std::vector<uint8_t> packed(tile, tile + size);
    dtFree(tile);
    return packed;
}

// A grid of tiles over the geometry. Each is baked with a rim of its neighbors' ground, so that its own edges
// come out right.
class Baker {
public:
    Baker(const NavGeometry& from, NavData& into) : geometry(from), data(into)
    {
        const NavSettings& settings = data.settings;
        // Rounded up, so that nobody comes closer to a wall than the radius: 0.35 m in cells of
        // 0.2 m makes 2 cells. The rim is wider than that, 5 cells here, because eroding also eats
        // into the outer border of the field and mustn't reach the tile itself.
        radiusCells = int(std::ceil(settings.agentRadius / settings.cellSize));
        rim = radiusCells + 3;
        tileSize = float(settings.tileCells) * settings.cellSize;
        const Vec3 size = data.max - data.min;
        // A started tile counts as a whole one: 30 m in tiles of 12.8 m makes 3. Where the bounds
        // and the geometry don't meet, the size is negative, the grid gets no tiles and the bake
        // ends up empty.
        width = std::max(int(std::ceil(size.x / tileSize)), 0);
        depth = std::max(int(std::ceil(size.z / tileSize)), 0);
        Sort();
    }

    void Bake()
    {
        // Workers draw the next place from a shared counter, and each result goes into the slot of
        // its place, so no lock is needed. Joining the slots in order afterwards keeps the tiles
        // row by row, whichever thread was done first.
        std::vector<std::vector<NavTile>> places(trianglesOf.size());
        std::atomic<size_t> next = 0;
        const auto work = [&] {
            for (size_t place; (place = next++) < places.size();)
                places[place] = BakePlace(place);
        };
        std::vector<std::future<void>> workers;
        // hardware_concurrency may answer 0 when it doesn't know; one worker is the least that
        // gets the job done.
        for (unsigned i = 0; i < std::max(std::thread::hardware_concurrency(), 1u); ++i)
            workers.push_back(std::async(std::launch::async, work));
        for (std::future<void>& worker : workers)
            worker.get();
        for (std::vector<NavTile>& tiles : places)
            std::ranges::move(tiles, std::back_inserter(data.tiles));
    }

private:
    // Which triangles each tile needs.
    void Sort()
    {
        trianglesOf.resize(size_t(width) * size_t(depth));
        const float rimSize = float(rim) * data.settings.cellSize;
        const auto tileAt = [this](float way, int count) {
            // Clamped while still a float, because a corner far outside could overflow the int.
            // Both -1 and count stand for outside the grid: with 3 tiles, a triangle that starts
            // beyond the last one gets 3, and the loop up to 2 doesn't run.
            return int(std::clamp(std::floor(way / tileSize), -1.0f, float(count)));
        };
        for (size_t i = 0; i < geometry.areas.size(); ++i) {
            Vec3 low(INFINITY), high(-INFINITY);
            for (size_t corner = 3 * i; corner < 3 * i + 3; ++corner) {
                low = glm::min(low, geometry.corners[size_t(geometry.triangles[corner])]);
                high = glm::max(high, geometry.corners[size_t(geometry.triangles[corner])]);
            }
            // Makes the box relative to the grid and widens it by the rim on both sides. With a
            // rim of 1 m and tiles of 12.8 m, a triangle from 13 to 14 m lies in tile 1, but
            // reaches from 12 to 15 m here and is given to tile 0 as well.
            low -= data.min + rimSize;
            high -= data.min - rimSize;
            for (int z = std::max(tileAt(low.z, depth), 0); z <= std::min(tileAt(high.z, depth), depth - 1);
                 ++z)
                for (int x = std::max(tileAt(low.x, width), 0);
                     x <= std::min(tileAt(high.x, width), width - 1); ++x)
                    trianglesOf[size_t(z) * size_t(width) + size_t(x)].push_back(uint32_t(i));
        }
    }

    // Once for each choice of pieces that may stand on it.
    std::vector<NavTile> BakePlace(size_t place) const
    {
        uint64_t touching = 0;
        for (const uint32_t triangle : trianglesOf[place])
            if (const int piece = geometry.pieces[triangle]; piece != NavGeometry::NoPiece)
                touching |= 1ull << piece;
        // Starts with the empty choice and doubles it up piece by piece, leaving out sets with two
        // rivals. If pieces 0 and 1 are rivals and piece 2 is free, the sets become 0, 1, 2, 6, 5
        // and 4: six bakes of this place.
        std::vector<uint64_t> choices{0};
        for (size_t piece = 0; piece < data.pieces.size(); ++piece) {
            const uint64_t bit = 1ull << piece;
            // Counts down from the old size, so that only sets without this piece are extended,
            // though the vector grows meanwhile.
            for (size_t i = choices.size(); touching & bit && i-- > 0;)
                if (!(choices[i] & RivalsOf(piece)))
                    choices.push_back(choices[i] | bit);
        }
        std::vector<NavTile> tiles;
        for (const uint64_t choice : choices) {
            const size_t before = tiles.size();
            BakeTile(place, choice, tiles);
            // A combination that leaves nothing to walk on still gets a tile, with empty heights,
            // so that it can be told from one that wasn't baked. Places that no piece touches
            // simply get no tile.
            if (tiles.size() == before && touching)
                tiles.push_back(MakeTile(place, choice));
        }
        return tiles;
    }

    // Pieces that keep the default choice of 0 are all rivals of each other.
    uint64_t RivalsOf(size_t piece) const
    {
        uint64_t rivals = 0;
        for (size_t i = 0; i < data.pieces.size(); ++i)
            if (i != piece && data.pieces[i].choice == data.pieces[piece].choice)
                rivals |= 1ull << i;
        return rivals;
    }

    NavTile MakeTile(size_t place, uint64_t pieces) const
    {
        // Undoes z * width + x: in a grid 3 wide, place 5 is x 2, z 1.
        return {.x = int(place % size_t(width)), .z = int(place / size_t(width)), .pieces = pieces};
    }

    // Adds one tile for each floor found at this place, or none. It only reads the baker's
    // members, so several threads can run it at once.
    void BakeTile(size_t place, uint64_t pieces, std::vector<NavTile>& tiles) const
    {
        std::vector<int> near;
        std::vector<NavArea> nearAreas;
        for (const uint32_t triangle : trianglesOf[place]) {
            const int piece = geometry.pieces[triangle];
            if (piece != NavGeometry::NoPiece && !(pieces >> piece & 1))
                continue;
            const auto corners = geometry.triangles.begin() + 3 * ptrdiff_t(triangle);
            near.insert(near.end(), corners, corners + 3);
            nearAreas.push_back(geometry.areas[triangle]);
        }
        if (near.empty())
            return;

        const NavSettings& settings = data.settings;
        NavTile tile = MakeTile(place, pieces);
        // With the defaults, 64 cells and twice a rim of 5 make a field of 74 cells, which begins
        // 1 m before the tile.
        const int cells = settings.tileCells + 2 * rim;
        const float rimSize = float(rim) * settings.cellSize;
        const float min[3] = {data.min.x + float(tile.x) * tileSize - rimSize, data.min.y,
                              data.min.z + float(tile.z) * tileSize - rimSize};
        const float max[3] = {min[0] + float(cells) * settings.cellSize, data.max.y,
                              min[2] + float(cells) * settings.cellSize};
        rcContext context(false);
        const Heightfield field(rcAllocHeightfield());
        Require(rcCreateHeightfield(&context, *field, cells, cells, min, max, settings.cellSize,
                                    settings.cellHeight),
                "no memory");
        const int count = int(nearAreas.size());
        // rcMarkWalkableTriangles writes only to triangles that are flat enough and face up; the
        // others have to be 0 beforehand. They are rasterized all the same, because a steep wall
        // still stands in the way.
        std::vector<unsigned char> areas(size_t(count), 0);
        const float* corners = &geometry.corners[0].x;
        rcMarkWalkableTriangles(&context, settings.slopeLimit, corners, int(geometry.corners.size()),
                                near.data(), count, areas.data());
        for (size_t i = 0; i < areas.size(); ++i)
            if (areas[i])
                areas[i] = uint8_t(nearAreas[i]);
        // The step is rounded down and the height up, so that the raster doesn't allow more than
        // the settings do: 0.3 m and 1.8 m make 3 and 18 cells of 0.1 m.
        const int climb = int(std::floor(settings.stepHeight / settings.cellHeight));
        const int height = int(std::ceil(settings.agentHeight / settings.cellHeight));
        Require(rcRasterizeTriangles(&context, corners, int(geometry.corners.size()), near.data(),
                                     areas.data(), count, *field, climb),
                "too many triangles");
        // The order matters: the first filter makes low obstacles such as kerbs walkable again,
        // and would undo what the ledge filter has closed if it came after it.
        rcFilterLowHangingWalkableObstacles(&context, climb, *field);
        rcFilterLedgeSpans(&context, height, climb, *field);
        rcFilterWalkableLowHeightSpans(&context, height, *field);

        const Compact compact(rcAllocCompactHeightfield());
        Require(rcBuildCompactHeightfield(&context, height, climb, *field, *compact), "no memory");
        // Takes the agent's radius off the edges, so that afterwards an agent counts as a point.
        Require(rcErodeWalkableArea(&context, radiusCells, *compact), "no memory");
        const Layers layers(rcAllocHeightfieldLayerSet());
        // Splits floors that lie above each other into layers of one height per cell and cuts off
        // the rim, which has served its purpose by now.
        Require(rcBuildHeightfieldLayers(&context, *compact, rim, height, *layers),
                "too many floors above each other");
        for (int i = 0; i < std::min(layers->nlayers, 255); ++i) {
            // The same tile is filled anew for each floor; its place and pieces stay.
            tile.heights = Pack(layers->layers[i], tile.x, tile.z, i);
            tile.polygons = MakeTilePolygons(settings, tile.heights);
            tiles.push_back(tile);
        }
    }

    const NavGeometry& geometry;
    NavData& data;
    int radiusCells = 0, rim = 0; // cells
    float tileSize = 0;
    int width = 0, depth = 0;
    // Indices of triangles for each place, at z * width + x. A triangle is listed at several
    // places when it reaches into them or their rims.
    std::vector<std::vector<uint32_t>> trianglesOf;
};

}

void NavGeometry::Add(std::span<const Vec3> moreCorners, std::span<const uint32_t> indices,
                      const Mat4& toWorld, NavArea area, int piece)
{
    // Indices count from the start of their own mesh, so they are shifted past the corners already
    // here: after 8 corners, index 2 becomes 10.
    const int first = int(corners.size());
    for (const Vec3& corner : moreCorners)
        corners.push_back(Vec3(toWorld * Vec4(corner, 1)));
    // A mirroring matrix turns triangles over, and ground that faces down doesn't count as
    // walkable. Swapping the last two corners turns them back.
    const bool isMirrored = glm::determinant(glm::mat3(toWorld)) < 0;
    // Leftover indices that make no whole triangle are dropped. One area and one piece are added
    // per triangle, since the baker looks up all three lists by the same number.
    for (size_t i = 0; i + 3 <= indices.size(); i += 3) {
        for (const size_t corner : {i, isMirrored ? i + 2 : i + 1, isMirrored ? i + 1 : i + 2})
            triangles.push_back(first + int(indices[corner]));
        areas.push_back(area);
        pieces.push_back(piece);
    }
}

uint64_t NavData::DigestOf(const NavGeometry& geometry, const NavSettings& settings,
                           const std::optional<Bounds>& within)
{
    uint64_t digest = 14695981039346656037ull;
    // Each value is mixed into the result of those before, so the order counts too: the same
    // triangles collected in another order give another digest.
    const auto add = [&digest](int value) { digest = (digest ^ uint32_t(value)) * 1099511628211ull; };
    // About centimetres, on a raster that no round measure lies on the edge of.
    const auto addPoint = [&add](const Vec3& point) {
        for (const float value : {point.x, point.y, point.z})
            add(int(std::floor(value * 97.3f + 0.37f)));
    };
    addPoint({settings.cellSize, settings.cellHeight, settings.stepHeight});
    addPoint({settings.agentHeight, settings.agentRadius, settings.slopeLimit});
    add(settings.tileCells);
    std::ranges::for_each(geometry.corners, addPoint);
    std::ranges::for_each(geometry.triangles, add);
    std::ranges::for_each(geometry.pieces, add);
    for (const NavArea area : geometry.areas)
        add(int(area));
    if (within) {
        addPoint(within->min);
        addPoint(within->max);
    }
    return digest;
}

NavData NavData::Bake(const NavGeometry& geometry, const NavSettings& settings,
                      const std::optional<Bounds>& within, const std::vector<NavPieceInfo>& pieces)
{
    if (geometry.triangles.empty())
        throw std::runtime_error("the walkable ground needs triangles");
    // A set of pieces is a uint64_t with a bit for each.
    if (pieces.size() > 64)
        throw std::runtime_error("the walkable ground has room for 64 pieces");
    NavData data;
    data.settings = settings;
    data.pieces = pieces;
    data.digest = DigestOf(geometry, settings, within);
    data.min = data.max = geometry.corners[0];
    for (const Vec3& corner : geometry.corners) {
        // One infinite or undefined corner would spoil the bounds, and the size of the grid with
        // them.
        if (!Space::IsFinite(corner))
            throw std::runtime_error("the walkable ground has a corner nowhere");
        data.min = glm::min(data.min, corner);
        data.max = glm::max(data.max, corner);
    }
    if (within) {
        // The bounds can only shrink the grid. Triangles outside still count where they reach into
        // the rim of a tile.
        data.min = glm::max(data.min, within->min);
        data.max = glm::min(data.max, within->max);
    }
    // Leaves room for somebody to stand on the highest ground. This comes after the cut, which
    // would take it away again.
    data.max.y += settings.agentHeight;
    // The baker lays out its grid from the settings and bounds in data as it is constructed, so
    // these have to be complete by now.
    Baker(geometry, data).Bake();
    return data;
}
