/*
 * Holds the counters that the streaming code writes to and hands them out as one list; the marker
 * fills in the evaluation time itself.
 */
#include "world/StreamingStats.h"

namespace Dunmarrow::Streaming::StreamingStats {

Counter NearCells{"Near cells"}, MidCells{"Mid cells"}, FarTiles{"Far tiles"}, Loading{"Loads in flight"},
    LoadsStarted{"Loads started"}, LoadsFinished{"Loads finished"}, Unloads{"Unloads"},
    LastLoadMs{"Last load (ms)"}, Failed{"Failed loads"}, TreeTiles{"Tree tiles"},
    VisibleTrees{"Visible trees"}, TreeDraws{"Tree draw calls"}, Evaluation{"CellStreamer.Evaluate (ms)"};

std::span<const Counter* const> All()
{
    // Static, as the returned span only points to it. A new counter must be added here too, or
    // All() leaves it out.
    static constexpr const Counter* all[] = {&NearCells,     &MidCells,  &FarTiles,   &Loading, &LoadsStarted,
                                             &LoadsFinished, &Unloads,   &LastLoadMs, &Failed,  &TreeTiles,
                                             &VisibleTrees,  &TreeDraws, &Evaluation};
    return all;
}

EvaluateMarker::~EvaluateMarker()
{
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    // Replaces the former time: the latest evaluation shows, not a sum.
    Evaluation.value = time.count();
}

}
