// What the streaming of the town is doing, for the development overlay.
#pragma once

#include <chrono>
#include <span>

namespace Dunmarrow::Streaming::StreamingStats {

inline constexpr const char* Category = "Dunmarrow Streaming";

struct Counter {
    const char* label;
    double value = 0;
};
extern Counter NearCells, MidCells, FarTiles, Loading, LoadsStarted, LoadsFinished, Unloads, LastLoadMs,
    Failed, TreeTiles, VisibleTrees, TreeDraws, Evaluation;

std::span<const Counter* const> All();

// Times an evaluation for as long as it lives.
class EvaluateMarker {
public:
    EvaluateMarker() = default;
    ~EvaluateMarker();
    EvaluateMarker(const EvaluateMarker&) = delete;
    EvaluateMarker& operator=(const EvaluateMarker&) = delete;

private:
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

}
