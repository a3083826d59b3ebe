// Finds ways over the walkable ground, a little each frame.
//
// Near places come first, so that nobody waits for somebody who crosses the whole town.
#pragma once

#include "engine/core/Math.h"

#include <recastnavigation/DetourNavMeshQuery.h>

#include <deque>
#include <span>

class NavAgent;

class WayFinder {
public:
    WayFinder(const dtNavMesh& mesh, const dtQueryFilter& agentsFilter);
    ~WayFinder();
    WayFinder(const WayFinder&) = delete;
    WayFinder& operator=(const WayFinder&) = delete;

    struct Place {
        dtPolyRef polygon = 0;
        Vec3 point{0};
    };
    void Ask(NavAgent& agent, const Place& from, const Place& to); // in place of what it asked before
    void Forget(const NavAgent& agent);
    void Work(); // this frame's share; hands the ways that it found to the agents

private:
    struct Search {
        NavAgent* agent;
        Place from, to;
    };

    static bool Begin(dtNavMeshQuery& query, const dtQueryFilter& filter, const Search& search);
    void HandOver(dtNavMeshQuery& query, const Search& search);

    const dtQueryFilter& filter;
    dtNavMeshQuery* nearby = dtAllocNavMeshQuery();
    dtNavMeshQuery* farOff = dtAllocNavMeshQuery();
    std::deque<Search> asked;
    std::deque<Search> farSearches; // the first one is under way
    bool isFarUnderWay = false;
};
