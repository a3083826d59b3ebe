#include "engine/nav/NavData.h"

#include "engine/nav/TileCompressor.h"

#include <recastnavigation/Recast.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace {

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

void Require(bool isDone, const char* step)
{
    if (!isDone)
        throw std::runtime_error(std::string("the walkable ground can't be baked: ") + step);
}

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
    std::vector<uint8_t> packed(tile, tile + size);
    dtFree(tile);
    return packed;
}

// A tile is baked with a rim of its neighbours' ground, so that its own edges come out right.
void BakeTile(const NavGeometry& geometry, const NavData& data, int x, int z,
              std::vector<std::vector<uint8_t>>& tiles)
{
    const NavSettings& settings = data.settings;
    rcContext context(false);
    const int radiusCells = int(std::ceil(settings.agentRadius / settings.cellSize));
    const int rim = radiusCells + 3;
    const int cells = settings.tileCells + 2 * rim;
    const float tileSize = float(settings.tileCells) * settings.cellSize;
    const float rimSize = float(rim) * settings.cellSize;
    const float min[3] = {data.min.x + float(x) * tileSize - rimSize, data.min.y,
                          data.min.z + float(z) * tileSize - rimSize};
    const float max[3] = {min[0] + float(cells) * settings.cellSize, data.max.y,
                          min[2] + float(cells) * settings.cellSize};

    std::vector<int> near;
    std::vector<NavArea> nearAreas;
    for (size_t i = 0; i + 3 <= geometry.triangles.size(); i += 3) {
        const Vec3& a = geometry.corners[size_t(geometry.triangles[i])];
        const Vec3& b = geometry.corners[size_t(geometry.triangles[i + 1])];
        const Vec3& c = geometry.corners[size_t(geometry.triangles[i + 2])];
        const Vec3 low = glm::min(a, glm::min(b, c)), high = glm::max(a, glm::max(b, c));
        if (low.x > max[0] || high.x < min[0] || low.z > max[2] || high.z < min[2])
            continue;
        near.insert(near.end(), geometry.triangles.begin() + ptrdiff_t(i),
                    geometry.triangles.begin() + ptrdiff_t(i) + 3);
        nearAreas.push_back(geometry.areas[i / 3]);
    }
    if (near.empty())
        return;

    Heightfield field(rcAllocHeightfield());
    Require(
        rcCreateHeightfield(&context, *field, cells, cells, min, max, settings.cellSize, settings.cellHeight),
        "no memory");
    const int count = int(near.size() / 3);
    std::vector<unsigned char> areas(size_t(count), 0);
    const float* corners = &geometry.corners[0].x;
    rcMarkWalkableTriangles(&context, settings.slopeLimit, corners, int(geometry.corners.size()), near.data(),
                            count, areas.data());
    for (size_t i = 0; i < areas.size(); ++i)
        if (areas[i])
            areas[i] = uint8_t(nearAreas[i]);
    const int climb = int(std::floor(settings.stepHeight / settings.cellHeight));
    const int height = int(std::ceil(settings.agentHeight / settings.cellHeight));
    Require(rcRasterizeTriangles(&context, corners, int(geometry.corners.size()), near.data(), areas.data(),
                                 count, *field, climb),
            "too many triangles");
    rcFilterLowHangingWalkableObstacles(&context, climb, *field);
    rcFilterLedgeSpans(&context, height, climb, *field);
    rcFilterWalkableLowHeightSpans(&context, height, *field);

    Compact compact(rcAllocCompactHeightfield());
    Require(rcBuildCompactHeightfield(&context, height, climb, *field, *compact), "no memory");
    Require(rcErodeWalkableArea(&context, radiusCells, *compact), "no memory");
    Layers layers(rcAllocHeightfieldLayerSet());
    Require(rcBuildHeightfieldLayers(&context, *compact, rim, height, *layers),
            "too many floors above each other");

    for (int i = 0; i < std::min(layers->nlayers, 255); ++i)
        tiles.push_back(Pack(layers->layers[i], x, z, i));
}

constexpr uint32_t FileMark = 0x3256414E; // "NAV2"

template <class T>
void Put(std::ofstream& file, const T& value)
{
    file.write(reinterpret_cast<const char*>(&value), sizeof value);
}

template <class T>
T Get(std::ifstream& file, const std::string& path)
{
    T value{};
    if (!file.read(reinterpret_cast<char*>(&value), sizeof value))
        throw std::runtime_error(path + ": it ends too early");
    return value;
}

}

void NavGeometry::Add(std::span<const Vec3> moreCorners, std::span<const uint32_t> indices,
                      const Mat4& toWorld, NavArea area)
{
    const int first = int(corners.size());
    for (const Vec3& corner : moreCorners)
        corners.push_back(Vec3(toWorld * Vec4(corner, 1)));
    const bool isMirrored = glm::determinant(glm::mat3(toWorld)) < 0;
    for (size_t i = 0; i + 3 <= indices.size(); i += 3) {
        for (const size_t corner : {i, isMirrored ? i + 2 : i + 1, isMirrored ? i + 1 : i + 2})
            triangles.push_back(first + int(indices[corner]));
        areas.push_back(area);
    }
}

NavData NavData::Bake(const NavGeometry& geometry, const NavSettings& settings,
                      const std::optional<Bounds>& within)
{
    if (geometry.triangles.empty())
        throw std::runtime_error("the walkable ground needs triangles");
    NavData data;
    data.settings = settings;
    data.min = data.max = geometry.corners[0];
    for (const Vec3& corner : geometry.corners) {
        if (!Space::IsFinite(corner))
            throw std::runtime_error("the walkable ground has a corner nowhere");
        data.min = glm::min(data.min, corner);
        data.max = glm::max(data.max, corner);
    }
    if (within) {
        data.min = glm::max(data.min, within->min);
        data.max = glm::min(data.max, within->max);
    }
    data.max.y += settings.agentHeight;
    const float tileSize = float(settings.tileCells) * settings.cellSize;
    for (int z = 0; float(z) * tileSize < data.max.z - data.min.z; ++z)
        for (int x = 0; float(x) * tileSize < data.max.x - data.min.x; ++x)
            BakeTile(geometry, data, x, z, data.tiles);
    return data;
}

void NavData::Write(const std::string& path) const
{
    std::ofstream file(path, std::ios::binary);
    Put(file, FileMark);
    Put(file, settings);
    Put(file, min);
    Put(file, max);
    Put(file, uint32_t(tiles.size()));
    for (const std::vector<uint8_t>& tile : tiles) {
        Put(file, uint32_t(tile.size()));
        file.write(reinterpret_cast<const char*>(tile.data()), std::streamsize(tile.size()));
    }
    if (!file)
        throw std::runtime_error(path + ": it can't be written");
}

NavData NavData::Read(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file)
        throw std::runtime_error(path + ": no such file");
    if (Get<uint32_t>(file, path) != FileMark)
        throw std::runtime_error(path + ": it holds no walkable ground");
    NavData data;
    data.settings = Get<NavSettings>(file, path);
    data.min = Get<Vec3>(file, path);
    data.max = Get<Vec3>(file, path);
    const uint32_t count = Get<uint32_t>(file, path);
    for (uint32_t i = 0; i < count; ++i) {
        const uint32_t size = Get<uint32_t>(file, path);
        if (size < sizeof(dtTileCacheLayerHeader) || size > 1u << 20)
            throw std::runtime_error(path + ": a tile of an impossible size");
        std::vector<uint8_t>& tile = data.tiles.emplace_back(size);
        if (!file.read(reinterpret_cast<char*>(tile.data()), std::streamsize(size)))
            throw std::runtime_error(path + ": it ends too early");
    }
    return data;
}
