// The tiles that are walked on: pieces of ground come and go, and boxes cut into them.
//
// A changed tile is made anew a little later, a few in each frame.
#pragma once

#include "engine/nav/NavData.h"
#include "engine/nav/TilePolygons.h"

#include <recastnavigation/DetourNavMesh.h>

#include <deque>
#include <memory>
#include <unordered_map>

class NavTiles {
public:
    explicit NavTiles(std::shared_ptr<const NavData> navData); // throws when they are damaged
    ~NavTiles();
    NavTiles(const NavTiles&) = delete;
    NavTiles& operator=(const NavTiles&) = delete;

    dtNavMesh& Mesh() { return *mesh; }
    const NavSettings& Settings() const { return data->settings; }

    uint32_t Cut(const NavBox& box);
    void Mend(uint32_t box);
    void SetPiece(const std::string& name, const Vec3& position, bool stands);

    bool Update(); // whether anything has changed
    bool Finish(); // all that is left

private:
    struct Place { // in the grid; its tiles are neighbors in the list
        uint32_t first = 0;
        uint32_t count = 0;
        uint64_t pieces = 0; // that may stand on it
        bool isWaiting = false;
    };

    void Change(const NavBox& box);
    void Wait(Place& place);
    void Make(Place& place);

    const std::shared_ptr<const NavData> data;
    Vec2 origin{0};
    float tileSize = 0;
    int width = 0, depth = 0;
    std::vector<Place> places;
    std::deque<Place*> waiting;
    std::unordered_map<uint32_t, NavBox> boxes;
    uint32_t lastBox = 0;
    uint64_t standing = 0; // pieces
    dtNavMesh* mesh = dtAllocNavMesh();
};
