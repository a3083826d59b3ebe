// What the save costs on the main thread: a frame that commits ten changed keys (0.1 ms at most), and a read.
#include "engine/core/Allocations.h"
#include "engine/prefs/PrefStore.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>
#include <unistd.h>
#include <vector>

namespace {

constexpr int KeyCount = 3000; // a save after many evenings

// The store is in the caller's hands: SaveOfAFrame opens a file for it first, ReadPreference does
// not.
void Fill(PrefStore& store)
{
    for (int i = 0; i < KeyCount; ++i)
        store.SetInt("carBuyPrice_" + std::to_string(i), i);
    store.SetText("DealershipName", "Meadow Motors");
}

void SaveOfAFrame(benchmark::State& state)
{
    using Clock = std::chrono::steady_clock;
    // mkdtemp writes the real name over the X's in place, so this has to be a string that can be
    // changed.
    std::string name = std::filesystem::temp_directory_path() / "bench-XXXXXX";
    const std::filesystem::path folder = mkdtemp(name.data());
    std::vector<double> microseconds;
    {
        // The inner block ends the store's life before its folder is removed below.
        PrefStore store;
        store.Open(folder / "save.db");
        Fill(store);
        // Commits the 3,000 keys now, so that the first measured frame has no more to write than
        // its own ten.
        store.CommitNow();
        std::vector<std::string> keys;
        // Keys 0, 300 and so on to 2700: all of them exist already and they are spread over the
        // whole save.
        for (int i = 0; i < 10; ++i)
            keys.push_back("carBuyPrice_" + std::to_string(i * 300));
        // Fill gives values up to 2999 and the first frame writes 3001, so each write is a real
        // change.
        int32_t value = KeyCount;
        for (auto _ : state) {
            const Clock::time_point begin = Clock::now();
            ++value;
            for (const std::string& key : keys)
                store.SetInt(key, value);
            store.Save();
            store.EndOfFrame();
            const std::chrono::duration<double> cost = Clock::now() - begin;
            // The bench reports this time instead of its own, which would include the sleep.
            state.SetIterationTime(cost.count());
            microseconds.push_back(cost.count() * 1e6);
            std::this_thread::sleep_for(std::chrono::milliseconds(2)); // the rest of the frame
        }
    }
    std::ranges::sort(microseconds);
    // Of 1,000 sorted frames this is number 990 counted from 0, the tenth from the top.
    state.counters["p99_us"] = microseconds[microseconds.size() * 99 / 100];
    state.counters["worst_us"] = microseconds.back();
    std::filesystem::remove_all(folder);
}
BENCHMARK(SaveOfAFrame)->UseManualTime()->Unit(benchmark::kMicrosecond)->Iterations(1000);

void ReadPreference(benchmark::State& state)
{
    PrefStore store;
    Fill(store);
    const size_t before = AllocationCount();
    for (auto _ : state) {
        benchmark::DoNotOptimize(store.GetInt("carBuyPrice_1234"));
        benchmark::DoNotOptimize(store.GetText("DealershipName"));
    }
    // The sum for both reads over the whole loop, not for each iteration.
    state.counters["allocations"] = double(AllocationCount() - before);
}
BENCHMARK(ReadPreference);

}
