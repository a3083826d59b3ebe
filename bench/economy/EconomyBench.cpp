// What game code pays when it looks at the markets in the middle of a frame.
#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/MarketV2.h"
#include "engine/core/Allocations.h"

#include <benchmark/benchmark.h>

#include <array>

using namespace Economy;

namespace {

// Used for the request and for the size of its table of distances, so the two cannot differ.
constexpr int32_t SpotCount = 12;

MarketV2::PlanRequest RequestFor(int32_t place, int32_t day)
{
    // Static, so that the distances outlive the request that is returned, whether it copies them
    // or refers to them. They go from 8 to 52 in steps of 4.
    static constexpr std::array<double, SpotCount> distance = {8, 12, 16, 20, 24, 28, 32, 36, 40, 44, 48, 52};
    return {.loc = static_cast<MarketLocation>(place),
            .saveId = "0123456789abcdef0123456789abcdef",
            .dayIndex = day,
            .spots = SpotCount,
            .budget = 9000, // below most prices, so that the towns must look for something affordable
            .reservedSpot = 0,
            .spotDistance = distance};
}

void DayPlansOfAllPlaces(benchmark::State& state)
{
    const EconomyProfileV2 profile;
    const std::vector<CarModelDefV2> catalog = CarCatalogV2::CreateDefault();
    // Moves on after each iteration, so that no plan is asked for twice with the same place and
    // day.
    int32_t day = 0;
    const size_t before = AllocationCount();
    for (auto _ : state) {
        // One iteration is six plans, one for each of the places 0 to 5. The reported time is for
        // the six together.
        for (int32_t place = 0; place < 6; place++)
            benchmark::DoNotOptimize(MarketV2::DayPlan(profile, catalog, RequestFor(place, day)));
        day++;
    }
    const double allocations = static_cast<double>(AllocationCount() - before);
    // Divided by the iterations, this is what one day of six places allocates.
    state.counters["allocations"] = allocations / static_cast<double>(state.iterations());
}
BENCHMARK(DayPlansOfAllPlaces)->Unit(benchmark::kMicrosecond);

template <typename Find>
void Lookup(benchmark::State& state, Find find)
{
    const std::vector<CarModelDefV2> catalog = CarCatalogV2::CreateDefault();
    size_t i = 0;
    // Goes through the catalog in turn and begins again at its end, so the result is a mean over
    // near and far entries. The catalog must not be empty, because its size is the divisor.
    for (auto _ : state)
        benchmark::DoNotOptimize(find(catalog, catalog[i++ % catalog.size()]));
}
// The key comes from a model of the same catalog, so each search is for something that is there.
BENCHMARK_CAPTURE(Lookup, ById, [](const auto& catalog, const CarModelDefV2& model) {
    return CarCatalogV2::FindById(catalog, model.id);
});
BENCHMARK_CAPTURE(Lookup, ByCarId, [](const auto& catalog, const CarModelDefV2& model) {
    return CarCatalogV2::FindByCarId(catalog, model.ourCarId);
});
BENCHMARK_CAPTURE(Lookup, BySlot, [](const auto& catalog, const CarModelDefV2& model) {
    return CarCatalogV2::FindBySlot(catalog, model.slot);
});

}
