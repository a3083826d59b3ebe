/*
 * Shares the search for ways among frames. A request waits in asked until Work gives it a short
 * try with the nearby query; if that isn't enough, it starts afresh in farSearches, where farOff
 * works on one search at a time and keeps its state between frames. Either way the result goes to
 * the agent through TakeWay. The queues hold plain pointers, so an agent has to be forgotten
 * before it is destroyed.
 */
#include "engine/nav/WayFinder.h"

#include "engine/nav/NavAgent.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace {

constexpr int NearbySteps = 128; // a step looks at one polygon; whoever needs more waits among the far ones
constexpr int StepsOfAFrame = 1024;
constexpr int FarSteps = 512; // a frame, whatever the near ones need
constexpr int MostPolygons = 65535;

}

WayFinder::WayFinder(const dtNavMesh& mesh, const dtQueryFilter& agentsFilter) : filter(agentsFilter)
{
    if (dtStatusFailed(nearby->init(&mesh, 8 * NearbySteps)) ||
        dtStatusFailed(farOff->init(&mesh, MostPolygons)))
        throw std::runtime_error("no memory to find ways");
}

WayFinder::~WayFinder()
{
    dtFreeNavMeshQuery(nearby);
    dtFreeNavMeshQuery(farOff);
}

void WayFinder::Ask(NavAgent& agent, const Place& from, const Place& to)
{
    Forget(agent);
    asked.push_back({&agent, from, to});
}

void WayFinder::Forget(const NavAgent& agent)
{
    const auto isHis = [&agent](const Search& search) { return search.agent == &agent; };
    std::erase_if(asked, isHis);
    // Only the first far search has state in farOff. With the flag cleared, the next one begins
    // properly instead of carrying on with the search that was dropped.
    if (!farSearches.empty() && isHis(farSearches.front()))
        isFarUnderWay = false;
    std::erase_if(farSearches, isHis);
}

bool WayFinder::Begin(dtNavMeshQuery& query, const dtQueryFilter& filter, const Search& search)
{
    return !dtStatusFailed(query.initSlicedFindPath(search.from.polygon, search.to.polygon,
                                                    &search.from.point.x, &search.to.point.x, &filter));
}

void WayFinder::HandOver(dtNavMeshQuery& query, const Search& search)
{
    // Shared by all searches: the agent gets a view into it, which holds only until the next way
    // is handed over.
    static std::array<dtPolyRef, 8192> polygons;
    int count = 0;
    const dtStatus status = query.finalizeSlicedFindPath(polygons.data(), &count, int(polygons.size()));
    // Says that the search ran out of room, which is different from a goal that can't be reached.
    const bool wasCutShort =
        dtStatusDetail(status, DT_OUT_OF_NODES) || dtStatusDetail(status, DT_BUFFER_TOO_SMALL);
    search.agent->TakeWay({polygons.data(), size_t(count)}, wasCutShort);
}

void WayFinder::Work()
{
    int steps = 0;
    while (!asked.empty() && steps < StepsOfAFrame) {
        const Search search = asked.front();
        asked.pop_front();
        int taken = 0;
        const bool isBegun = Begin(*nearby, filter, search);
        if (isBegun && dtStatusInProgress(nearby->updateSlicedFindPath(NearbySteps, &taken)))
            farSearches.push_back(search);
        else
            HandOver(*nearby, search);
        // The extra step charges for searches that end at once, so that a long queue of them still
        // uses up the frame's share.
        steps += taken + 1;
    }
    // What the near searches left over, but at least FarSteps: after 200 steps 824 remain, after
    // 900 there are 512.
    for (steps = std::max(StepsOfAFrame - steps, FarSteps); steps > 0 && !farSearches.empty();) {
        const Search search = farSearches.front();
        int taken = 0;
        // Begun only once; when the steps run out, the search stays in front with the flag set,
        // and the next frame goes on with it.
        isFarUnderWay = isFarUnderWay || Begin(*farOff, filter, search);
        if (isFarUnderWay && dtStatusInProgress(farOff->updateSlicedFindPath(steps, &taken)))
            return;
        isFarUnderWay = false;
        farSearches.pop_front();
        HandOver(*farOff, search);
        steps -= taken + 1;
    }
}
