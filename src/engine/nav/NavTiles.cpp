#include "engine/nav/NavTiles.h"

#include "engine/core/Log.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <stdexcept>
#include <utility>

NavTiles::NavTiles(std::shared_ptr<const NavData> navData)
    : data(std::move(navData)), origin(data->min.x, data->min.z),
      tileSize(float(data->settings.tileCells) * data->settings.cellSize)
{
    const std::vector<NavTile>& tiles = data->tiles;
    for (const NavTile& tile : tiles) {
        width = std::max(width, tile.x + 1);
        depth = std::max(depth, tile.z + 1);
    }
    constexpr int MostPlaces = 1 << 20;
    if (width > MostPlaces / std::max(depth, 1))
        throw std::runtime_error("the walkable ground can't be opened: it is too large");
    places.resize(size_t(width) * size_t(depth));
    for (uint32_t i = 0; i < tiles.size(); ++i) {
        const NavTile& tile = tiles[i];
        if (tile.x < 0 || tile.z < 0)
            throw std::runtime_error("the walkable ground can't be opened: a damaged tile");
        Place& place = places[size_t(tile.z) * size_t(width) + size_t(tile.x)];
        if (place.count++ == 0)
            place.first = i;
        place.pieces |= tile.pieces;
    }

    dtNavMeshParams params{};
    std::copy_n(&data->min.x, 3, params.orig);
    params.tileWidth = params.tileHeight = tileSize;
    params.maxTiles = int(tiles.size()) + 1;
    // The library has 22 bits for tiles and polygons together.
    params.maxPolys = 1 << (22 - std::bit_width(tiles.size()));
    if (dtStatusFailed(mesh->init(&params)))
        throw std::runtime_error("the walkable ground can't be opened: it has too many tiles");
    for (Place& place : places)
        Make(place);
}

NavTiles::~NavTiles()
{
    dtFreeNavMesh(mesh);
}

uint32_t NavTiles::Cut(const NavBox& box)
{
    boxes.emplace(++lastBox, box);
    Change(box);
    return lastBox;
}

void NavTiles::Mend(uint32_t box)
{
    const auto found = boxes.find(box);
    if (found == boxes.end())
        return;
    Change(found->second);
    boxes.erase(found);
}

void NavTiles::SetPiece(const std::string& name, const Vec3& position, bool stands)
{
    constexpr float Near = 0.5f;
    const std::vector<NavPieceInfo>& pieces = data->pieces;
    const auto piece = std::ranges::find_if(pieces, [&](const NavPieceInfo& each) {
        return each.name == name && glm::distance(each.position, position) < Near;
    });
    if (piece == pieces.end()) {
        if (stands)
            Log::Warning("{} brings no walkable ground: none was baked for where it stands", name);
        return;
    }
    const uint64_t before = standing, bit = 1ull << (piece - pieces.begin());
    standing &= ~bit;
    if (stands) {
        // Whatever else may stand there has gone, or goes in this frame.
        for (size_t i = 0; i < pieces.size(); ++i)
            if (pieces[i].choice == piece->choice)
                standing &= ~(1ull << i);
        standing |= bit;
    }
    for (Place& place : places)
        if (place.pieces & (standing ^ before))
            Wait(place);
}

void NavTiles::Change(const NavBox& box)
{
    const Vec2 middle(box.center.x, box.center.z), reach = box.Reach();
    const Vec2 low = (middle - reach - origin) / tileSize, high = (middle + reach - origin) / tileSize;
    for (int z = std::max(int(std::floor(low.y)), 0); z <= std::min(int(std::floor(high.y)), depth - 1); ++z)
        for (int x = std::max(int(std::floor(low.x)), 0); x <= std::min(int(std::floor(high.x)), width - 1);
             ++x)
            Wait(places[size_t(z) * size_t(width) + size_t(x)]);
}

void NavTiles::Wait(Place& place)
{
    if (place.count == 0 || std::exchange(place.isWaiting, true))
        return;
    waiting.push_back(&place);
}

bool NavTiles::Update()
{
    // One tile takes a part of a millisecond; whatever comes at once is there within two seconds.
    constexpr size_t Frames = 60;
    const size_t count = (waiting.size() + Frames - 1) / Frames;
    for (size_t i = 0; i < count; ++i) {
        Make(*waiting.front());
        waiting.pop_front();
    }
    return count > 0;
}

bool NavTiles::Finish()
{
    const bool hasChanged = !waiting.empty();
    for (; !waiting.empty(); waiting.pop_front())
        Make(*waiting.front());
    return hasChanged;
}

void NavTiles::Make(Place& place)
{
    place.isWaiting = false;
    if (place.count == 0)
        return;
    const std::span all = std::span(data->tiles).subspan(place.first, place.count);
    constexpr int MostLayers = 255;
    const dtMeshTile* old[MostLayers];
    const int oldCount = mesh->getTilesAt(all[0].x, all[0].z, old, MostLayers);
    for (int i = 0; i < oldCount; ++i)
        mesh->removeTile(mesh->getTileRef(old[i]), nullptr, nullptr);

    std::vector<NavBox> cuts;
    const Vec2 middle = origin + (Vec2(float(all[0].x), float(all[0].z)) + 0.5f) * tileSize;
    for (const auto& [id, box] : boxes) {
        const Vec2 apart = glm::abs(Vec2(box.center.x, box.center.z) - middle) - box.Reach();
        if (std::max(apart.x, apart.y) <= tileSize / 2)
            cuts.push_back(box);
    }
    for (const NavTile& tile : all) {
        if (tile.pieces != (standing & place.pieces) || tile.heights.empty())
            continue;
        const std::vector<uint8_t> changed =
            cuts.empty() ? std::vector<uint8_t>() : MakeTilePolygons(data->settings, tile.heights, cuts);
        const std::vector<uint8_t>& polygons = cuts.empty() ? tile.polygons : changed;
        if (polygons.empty())
            continue;
        auto* copy = static_cast<unsigned char*>(dtAlloc(polygons.size(), DT_ALLOC_PERM));
        std::ranges::copy(polygons, copy);
        if (dtStatusFailed(mesh->addTile(copy, int(polygons.size()), DT_TILE_FREE_DATA, 0, nullptr))) {
            dtFree(copy);
            throw std::runtime_error("the walkable ground can't be opened: a damaged tile");
        }
    }
}
