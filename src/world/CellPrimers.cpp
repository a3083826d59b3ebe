// Levels whose first view is known beforehand, and how it is recorded.
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/Frustum.h"
#include "world/CellStreamer.h"

#include <algorithm>
#include <cmath>

namespace Dunmarrow::Streaming {

bool CellStreamer::RecordPrimers = false;
bool CellStreamer::PrimerRecorded = false;
std::string CellStreamer::levelId;
std::string CellStreamer::recordName;

namespace {

// All in seconds of real time. A sample is due at most ten times a second, and LongestRecording
// also ends a recording whose cutscene never stops.
constexpr double SampleEvery = 0.1, FirstSeconds = 6, AfterCutscene = 3, LongestRecording = 60;

}

// Both names are static, so a level may be set before a streamer is enabled: OnEnabled then
// resolves the primer from them. With one already active it happens here at once.
void CellStreamer::SetLevel(const std::string& id, const std::string& name)
{
    levelId = id;
    recordName = name;
    if (Active)
        Active->ResolvePrimer();
}

// Clears first and looks up afterwards, so a level without a usable entry keeps nothing of the one
// before. While RecordPrimers is set no entry is looked up, so that a recording isn't shaped by an
// older one.
void CellStreamer::ResolvePrimer()
{
    primer.reset();
    primedCells.clear();
    primedTiles.clear();
    // PrimedReady needs this above zero, so it can't say yes for the new level on the strength of
    // evaluations made for the last one.
    primerEvaluations = 0;
    const StreamingPrimers::Entry* entry = primers && !RecordPrimers ? primers->Find(levelId) : nullptr;
    if (!entry || (entry->cells.empty() && entry->tiles.empty()))
        return;
    primer = *entry;
    primedCells.insert(entry->cells.begin(), entry->cells.end());
    primedTiles.insert(entry->tiles.begin(), entry->tiles.end());
}

void CellStreamer::ForgetLevel()
{
    levelId.clear();
    recordName.clear();
    ResolvePrimer();
    // A recording still running is dropped here without SaveRecording, as its level id is already
    // gone.
    recording = catchUp = false;
}

// --- how much of it is there -------------------------------------------------------------------------------

bool CellStreamer::PrimedReady()
{
    UpdatePrimerReadiness();
    return primerEvaluations > 0 && primerReady >= primerWanted;
}

float CellStreamer::PrimedProgress()
{
    UpdatePrimerReadiness();
    // Nothing wanted counts as complete. The casts matter: 3 of 4 gives 0.75, where whole numbers
    // would give 0 until the very end.
    return primerWanted > 0 ? float(primerReady) / float(primerWanted) : 1;
}

// What the town no longer has isn't waited for.
void CellStreamer::UpdatePrimerReadiness()
{
    primerReady = primerWanted = 0;
    if (!primer)
        return;
    for (const GridPlace& cell : primer->cells) {
        const auto found = cellByCoord.find(cell);
        // A cell without an entry, a tile or either a near or a mid scene could never be shown,
        // and counting it would keep PrimedReady at no for good. The test of cellTile also keeps
        // at() in IsPrimedCellShown from throwing.
        if (found == cellByCoord.end() || !cellTile.contains(cell) ||
            (found->second->nearKey.text.empty() && found->second->midKey.text.empty()))
            continue;
        ++primerWanted;
        primerReady += IsPrimedCellShown(cell);
    }
    for (const GridPlace& tile : primer->tiles)
        if (tileByCoord.contains(tile)) {
            ++primerWanted;
            primerReady += IsPrimedTileShown(tile);
        }
}

// The tile has to be in tileByCoord, or at() throws. A tile without a far key has nothing to load
// and counts as shown.
bool CellStreamer::IsFarSceneShown(const GridPlace& tile) const
{
    const auto slot = farSlots.find(tile);
    return tileByCoord.at(tile)->farKey.text.empty() || (slot != farSlots.end() && slot->second.current);
}

// Either the cell's own scene or the far scene of its whole tile will do, the latter only while
// the tile is in tileFar.
bool CellStreamer::IsPrimedCellShown(const GridPlace& cell) const
{
    const auto slot = cellSlots.find(cell);
    const GridPlace& tile = cellTile.at(cell);
    return (slot != cellSlots.end() && slot->second.current) ||
           (tileFar.contains(tile) && IsFarSceneShown(tile));
}

// Trees hold a tile up only once they have a handle that isn't over yet; a tile with no handle
// isn't waited for.
bool CellStreamer::IsPrimedTileShown(const GridPlace& tile) const
{
    const auto trees = treeHandles.find(tile);
    return (!tileFar.contains(tile) || IsFarSceneShown(tile)) &&
           (trees == treeHandles.end() || trees->second.isOver);
}

void CellStreamer::BeginCatchUp()
{
    // After the first area is ready there is nothing left to catch up with. Until then the flag
    // makes ChooseMode drop the hurry of the first load, and HasPrimer answers no.
    if (!primer || firstReady)
        return;
    catchUp = true;
    catchUpStart = Clock::RealTime();
}

void CellStreamer::TickCatchUp()
{
    // If time runs out before the first area is ready, ChooseMode goes back to fast loading,
    // unless legacy loading is on.
    if (catchUp && (firstReady || Clock::RealTime() - catchUpStart >= catchUpTimeout))
        catchUp = false;
}

// --- recording ---------------------------------------------------------------------------------------------

void CellStreamer::OnRevealed()
{
    // A second reveal doesn't restart a running recording, and without a level id SaveRecording
    // would have no key to store it under.
    if (!RecordPrimers || recording || levelId.empty())
        return;
    sawCutscene = false;
    recording = true;
    cutsceneEnd = -1;
    recordStart = Clock::RealTime();
    recordNext = 0;
    recCells.clear();
    recTiles.clear();
    if (WritesEvents())
        Log::Info("[Streaming] recording the primer of level {}", levelId);
}

void CellStreamer::TickRecorder()
{
    if (!recording)
        return;
    const double now = Clock::RealTime(), seconds = now - recordStart;
    // The next sample is reckoned from now and not from when this one was due, so a long frame
    // isn't followed by a burst of them.
    if (const Camera* camera = FocusCamera(); camera && database && now >= recordNext) {
        recordNext = now + SampleEvery;
        Sample(*camera);
    }
    if (IsCutscenePlaying && IsCutscenePlaying()) {
        sawCutscene = true;
        // A further cutscene within the seconds after the last one takes the end back, so the wait
        // begins anew when that one stops.
        cutsceneEnd = -1;
    } else if (sawCutscene && cutsceneEnd < 0) {
        cutsceneEnd = now;
    }
    // Without a cutscene it ends just after 6 s. One that stops at 20 s ends it just after 23 s;
    // one that stops at 58 s is cut at 60 s by the limit below.
    const bool isOver =
        !sawCutscene ? seconds > FirstSeconds : cutsceneEnd >= 0 && now - cutsceneEnd > AfterCutscene;
    if (isOver || seconds >= LongestRecording) {
        recording = false;
        SaveRecording(float(seconds));
    }
}

// Adds to sets, so the samples of a moving camera join into one list without duplicates.
void CellStreamer::Sample(const Camera& camera)
{
    const Frustum frustum(camera.GetView());
    for (const TileEntry& tile : database->tiles)
        if (frustum.Sees(tile.bounds))
            recTiles.insert(tile.coord);
    for (const CellEntry& cell : database->cells) {
        const float distance = std::sqrt(cell.bounds.SquareDistance(camera.Object().Position()));
        // Near cells count even behind the camera, as it may turn; those farther off only when in
        // view, with the hysteresis added to their range. The distances come from the database, so
        // overrides don't change what is recorded.
        if (distance < database->nearDistance ||
            (distance < database->midDistance + database->hysteresis && frustum.Sees(cell.bounds)))
            recCells.insert(cell.coord);
    }
}

void CellStreamer::SaveRecording(float seconds)
{
    // Raised before the asset is looked for, so that it tells of the end even when the recording
    // is dropped.
    PrimerRecorded = true;
    if (!primers) {
        if (WritesEvents())
            Log::Warning("[Streaming] no StreamingPrimers asset on the CellStreamer: recording dropped");
        return;
    }
    StreamingPrimers::Entry& entry = primers->GetOrAdd(levelId);
    entry.levelName = recordName.empty() ? levelId : recordName;
    entry.recordedSeconds = seconds;
    entry.hadCutscene = sawCutscene;
    // Replaces what an earlier recording of this level left instead of adding to it; the sets hand
    // the places over in sorted order.
    entry.cells.assign(recCells.begin(), recCells.end());
    entry.tiles.assign(recTiles.begin(), recTiles.end());
    if (WritesEvents())
        Log::Info("[Streaming] primer of {} recorded: {} cells, {} tiles over {:.1f} s{}", levelId,
                  recCells.size(), recTiles.size(), seconds,
                  sawCutscene ? " (cinematic + 3 s)" : " (no cinematic: 6 s of gameplay)");
}

}
