// What has to be shown of the town, seen from one point, and the way there.
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Drawable.h"
#include "world/CellStreamer.h"
#include "world/InstancedTreeRenderer.h"
#include "world/StreamingStats.h"

#include <algorithm>
#include <cmath>

namespace Dunmarrow::Streaming {

static constexpr double SecondsToRetry = 1; // what can't be read

static float DistanceTo(const Bounds& bounds, const Vec3& point)
{
    return std::sqrt(bounds.SquareDistance(point));
}

static void SetSceneVisible(const Scene& scene, bool isVisible)
{
    for (const SceneObject* root : scene.Roots())
        for (Drawable* drawable : root->GetAllBelow<Drawable>(true))
            drawable->isHidden = !isVisible;
}

// The maps point into the vectors of the database, which therefore mustn't grow or move while the
// maps are in use. If two tiles list the same cell, the later one gets it.
void CellStreamer::BuildMaps()
{
    if (!database)
        return;
    for (const CellEntry& cell : database->cells)
        cellByCoord[cell.coord] = &cell;
    for (const TileEntry& tile : database->tiles) {
        tileByCoord[tile.coord] = &tile;
        for (const GridPlace& cell : tile.cells)
            cellTile[cell] = tile.coord;
    }
}

// Needs a database. Gathers what each tile and cell should show from this point, then asks for it
// in order of urgency. Returns true while something is still missing or loading, so it has to be
// called again until it returns false.
bool CellStreamer::Evaluate(const Vec3& point)
{
    evalWanted = evalReady = evalFailed = 0;
    const auto isLoading = [](const auto& entry) { return entry.second.IsLoading(); };
    // Counted afresh here and raised by Request with each load it starts, so that loadBudget holds
    // across the whole evaluation.
    loading = int(std::ranges::count_if(cellSlots, isLoading) + std::ranges::count_if(farSlots, isLoading));
    order.clear();
    for (const TileEntry& tile : database->tiles)
        order.emplace_back(DistanceTo(tile.bounds, point), &tile);
    // Sorts by distance alone. Nearer tiles come first, so their trees and far scenes are asked
    // for first.
    std::ranges::sort(order, {}, &std::pair<float, const TileEntry*>::first);
    requests.clear();
    farRequests.clear();
    tileReady.clear();

    bool isBusy = false;
    for (const auto& [distance, tile] : order) {
        UpdateTrees(*tile, distance);
        // With a MidDistance() of 400 and a hysteresis of 30, a tile turns far beyond 400 and
        // turns back only at 370 or less. Without the gap, someone moving about on the border
        // would have scenes swapped again and again.
        if (distance > MidDistance() - (tileFar.contains(tile->coord) ? database->hysteresis : 0)) {
            tileFar.insert(tile->coord);
            Slot& slot = farSlots[tile->coord];
            if (!LegacyLoading)
                farRequests.push_back({tile, &slot});
            else if (!RequestFar(*tile, slot))
                isBusy = true;
            continue;
        }
        tileFar.erase(tile->coord);
        // Taken as ready until RequestAll finds one of its cells missing.
        tileReady[tile->coord] = true;
        RequestCells(*tile, point);
    }

    std::ranges::sort(requests, {}, &CellRequest::distance);
    // Primed requests go first, to get at the load budget before the others. Both passes have to
    // run, whatever the first one returns, or the remaining requests would wait for the primed
    // ones to finish.
    if (primer && RequestAll(true))
        isBusy = true;
    if (RequestAll(false))
        isBusy = true;
    // The far scene goes only when no cell of its tile is missing, so that there is no hole in the
    // town meanwhile. Where there was no far slot an empty one is made, and releasing that does
    // nothing.
    for (const auto& [tile, isReady] : tileReady)
        if (isReady) // all its cells are there
            Release(farSlots[tile]);
    for (const auto& [tile, trees] : treeHandles) {
        ++evalWanted;
        // A failed tree tile is over as well, so it doesn't keep the evaluation busy for ever.
        if (trees.isOver)
            ++evalReady;
        else
            isBusy = true;
    }
    if (primer)
        ++primerEvaluations;
    // Loads that nobody wants any more count too: they need another evaluation to be cleared away.
    return isBusy || loading > 0;
}

void CellStreamer::RequestCells(const TileEntry& tile, const Vec3& point)
{
    for (const GridPlace& place : tile.cells) {
        const auto found = cellByCoord.find(place);
        if (found == cellByCoord.end())
            continue;
        const CellEntry& cell = *found->second;
        const std::string &nearKey = cell.nearKey.text, &midKey = cell.midKey.text;
        Slot& slot = cellSlots[place];
        const bool isNear = !nearKey.empty() && slot.currentKey == nearKey;
        const float distance = DistanceTo(cell.bounds, point);
        // The hysteresis counts only while the near scene is the one shown: with a NearDistance()
        // of 100 and a hysteresis of 30, it is fetched below 100 and kept below 130.
        const bool wantsNear = distance < NearDistance() + (isNear ? database->hysteresis : 0);
        // Each kind stands in for the other: up close the mid scene is taken if there is no near
        // one, farther away the near scene if there is no mid one. If both are missing the key is
        // empty, which Request takes as ready.
        const std::string& key = (wantsNear ? nearKey.empty() : !midKey.empty()) ? midKey : nearKey;
        requests.push_back({&slot, &key, distance, tile.coord, IsPrimedCell(place)});
    }
}

// True while some of it isn't there yet.
bool CellStreamer::RequestAll(bool primedOnes)
{
    bool isBusy = false;
    for (const CellRequest& request : requests)
        if (request.primed == primedOnes && !Want(*request.slot, *request.key)) {
            tileReady[request.tile] = false;
            isBusy = true;
        }
    for (const FarRequest& request : farRequests)
        if (IsPrimedTile(request.tile->coord) == primedOnes && !RequestFar(*request.tile, *request.slot))
            isBusy = true;
    return isBusy;
}

// The cells stay until the far scene is there.
bool CellStreamer::RequestFar(const TileEntry& tile, Slot& slot)
{
    const bool isReady = Want(slot, tile.farKey.text);
    if (isReady)
        for (const GridPlace& cell : tile.cells)
            if (const auto found = cellSlots.find(cell); found != cellSlots.end())
                Release(found->second);
    return isReady;
}

// Does the counting for Request. Empty keys don't count, as there is nothing to wait for. retryAt
// is above 0 from a failure until the next success, so a scene being tried again still counts as
// failed.
bool CellStreamer::Want(Slot& slot, const std::string& key)
{
    const bool isReady = Request(slot, key);
    if (!key.empty()) {
        ++evalWanted;
        evalReady += isReady;
        evalFailed += !isReady && slot.retryAt > 0;
    }
    return isReady;
}

// Brings the slot one step nearer to showing the key, and returns true once it does. A slot has
// one load at a time: if another key is still on its way, nothing new starts until that is done.
// What is shown stays in place until SwapIn replaces it.
bool CellStreamer::Request(Slot& slot, const std::string& key)
{
    if (key.empty() || (slot.currentKey == key && slot.current))
        return true;
    if (slot.pending && slot.pendingKey == key)
        return slot.pending->IsDone() && SwapIn(slot);
    // The waiting time after a failure belongs to the slot and holds for whatever key is wanted
    // next.
    if (!slot.IsLoading() && loading < loadBudget && Clock::RealTime() >= slot.retryAt) {
        if (slot.pending && slot.pending->Result()) // finished, but no longer wanted
            slot.pending->Result()->Unload();
        slot.pendingKey = key;
        slot.requestTime = Clock::RealTime();
        slot.pending = Scenes::LoadBeside(key);
        // Counted at once, so that later requests see it: with a budget of 2 and one load under
        // way, just one more starts.
        ++loading;
        ++StreamingStats::LoadsStarted.value;
    }
    return false;
}

// Expects a pending load that is done. If it failed, the slot keeps what it showed and returns
// false; Request tries again after SecondsToRetry.
bool CellStreamer::SwapIn(Slot& slot)
{
    const double milliseconds = 1000 * (Clock::RealTime() - slot.requestTime);
    // Result and failure have to be taken out before the pending load is reset.
    const Ref<Scene> scene = slot.pending->Result();
    const std::string failure = slot.pending->Failure();
    const std::string key = std::exchange(slot.pendingKey, {});
    slot.pending.reset();
    if (!scene) {
        ++failedLoads;
        slot.retryAt = Clock::RealTime() + SecondsToRetry;
        Log::Warning("[Streaming] FAILED {} after {:.0f} ms: {}", key, milliseconds, failure);
        return false;
    }
    ++StreamingStats::LoadsFinished.value;
    StreamingStats::LastLoadMs.value = milliseconds;
    if (WritesEvents())
        Log::Info("[Streaming] loaded {} in {:.0f} ms{}", key, milliseconds,
                  slot.currentKey.empty() ? "" : " (replaces " + slot.currentKey + ")");
    // The old scene goes only now that its successor is there.
    if (slot.current)
        slot.current->Unload();
    slot.current = scene;
    slot.currentKey = key;
    slot.retryAt = 0;
    // A scene that arrives while the cells are hidden has to be hidden as well.
    SetSceneVisible(*scene, cellsVisible);
    SceneShown.Raise(scene);
    return true;
}

// Empties the slot, both of the scene shown and of a finished one never swapped in. While a load
// runs it does nothing at all; Evaluate comes by again as long as the slot isn't wanted, and then
// it takes effect.
void CellStreamer::Release(Slot& slot)
{
    if (slot.IsLoading())
        return; // once it is there
    if (slot.pending && slot.pending->Result())
        slot.pending->Result()->Unload();
    slot.pending.reset();
    slot.pendingKey.clear();
    if (slot.current) {
        ++StreamingStats::Unloads.value;
        if (WritesEvents())
            Log::Info("[Streaming] unloaded {}", slot.currentKey);
        slot.current->Unload();
    }
    slot.current = nullptr;
    slot.currentKey.clear();
}

// Hides without unloading. The flag is kept for SwapIn, which applies it to scenes that arrive
// later.
void CellStreamer::SetCellsVisible(bool visible)
{
    cellsVisible = visible;
    for (const auto* slots : {&cellSlots, &farSlots})
        for (const auto& [place, slot] : *slots)
            if (slot.current)
                SetSceneVisible(*slot.current, visible);
}

void CellStreamer::PublishStats() const
{
    using namespace StreamingStats;
    // The sums below add to these values, so they start from 0 each time.
    NearCells.value = MidCells.value = FarTiles.value = Loading.value = TreeTiles.value = 0;
    for (const auto& [place, slot] : cellSlots) {
        Loading.value += slot.IsLoading();
        // Goes by the name of the scene, not by distance: a cell that has only a near scene counts
        // as near from afar too.
        if (slot.current && !slot.currentKey.empty())
            ++(slot.currentKey.ends_with("_Near") ? NearCells : MidCells).value;
    }
    for (const auto& [place, slot] : farSlots) {
        Loading.value += slot.IsLoading();
        FarTiles.value += bool(slot.current);
    }
    for (const auto& [tile, trees] : treeHandles)
        TreeTiles.value += trees.data != nullptr;
    Failed.value = failedLoads;
    if (treeRenderer) {
        VisibleTrees.value = treeRenderer->LastVisibleTrees;
        TreeDraws.value = treeRenderer->LastDrawCalls;
    }
}

// --- trees -------------------------------------------------------------------------------------------------

void CellStreamer::UpdateTrees(const TileEntry& tile, float distance)
{
    if (tile.treesKey.text.empty() || !treeRenderer)
        return;
    // A treeDistance of 0 or less means no limit.
    const bool isWanted = treeDistance <= 0 || distance < treeDistance;
    const auto found = treeHandles.find(tile.coord);
    if (found == treeHandles.end()) {
        // Only starts the request; a later evaluation finds it done and calls FinishTrees. Trees
        // don't draw on loadBudget.
        if (isWanted)
            treeHandles[tile.coord] = {Content::Request<TreeTileData>(tile.treesKey.text), nullptr,
                                       Clock::RealTime()};
    } else if (!isWanted) {
        ReleaseTrees(found->second);
        treeHandles.erase(found);
    } else if (!found->second.isOver && found->second.request.IsDone()) {
        FinishTrees(tile, found->second);
    }
}

void CellStreamer::FinishTrees(const TileEntry& tile, Trees& trees)
{
    // Set before the result is looked at, so a failed tile isn't tried again until it has been out
    // of reach and its entry erased.
    trees.isOver = true;
    trees.data = trees.request.Get<TreeTileData>();
    if (!trees.data) {
        ++failedLoads;
        Log::Warning("[Streaming] FAILED {}: {}", tile.treesKey.text, trees.request.Failure());
        return;
    }
    treeRenderer->Register(trees.data);
    if (WritesEvents())
        Log::Info("[Streaming] loaded {} in {:.0f} ms", tile.treesKey.text,
                  1000 * (Clock::RealTime() - trees.requestTime));
}

void CellStreamer::ReleaseTrees(Trees& trees)
{
    // Only data that arrived was registered; a request still under way has nothing to take back
    // from the renderer.
    if (trees.data && treeRenderer)
        treeRenderer->Unregister(trees.data);
    trees.request.Release();
}

// What is still on its way would enter the next scene: it is given up.
void CellStreamer::OnDestroyed()
{
    for (auto* slots : {&cellSlots, &farSlots})
        for (auto& [place, slot] : *slots) {
            // Has to come before Release, which leaves a running load alone.
            if (slot.IsLoading())
                slot.pending->HoldBack();
            Release(slot);
        }
    cellSlots.clear();
    farSlots.clear();
    for (auto& [place, trees] : treeHandles)
        ReleaseTrees(trees);
}

}
