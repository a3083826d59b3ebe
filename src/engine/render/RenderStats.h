// What the latest frame cost, for the development overlay and the benchmarks.
#pragma once

#include "engine/render/Gpu.h"

#include <chrono>
#include <vector>

struct RenderStats {
    struct Pass {
        const char* name;
        double milliseconds; // of the main thread; with a software driver drawing counts too
    };
    GpuCounters gpu;
    std::vector<Pass> passes;
    size_t allocations = 0; // of the whole game, since the frame before
};

// Times a pass for as long as it lives.
class PassTimer {
public:
    PassTimer(RenderStats& renderStats, const char* passName)
        : stats(renderStats), name(passName), start(std::chrono::steady_clock::now())
    {
    }
    ~PassTimer()
    {
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
        for (RenderStats::Pass& pass : stats.passes)
            if (pass.name == name) {
                pass.milliseconds += time.count();
                return;
            }
        stats.passes.push_back({name, time.count()});
    }
    PassTimer(const PassTimer&) = delete;
    PassTimer& operator=(const PassTimer&) = delete;

private:
    RenderStats& stats;
    const char* name;
    std::chrono::steady_clock::time_point start;
};
