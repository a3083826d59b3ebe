// One look at where the player is to be led, at noon and at night, for whoever owns so many cars. The list
// under his money takes two of them a second, and the small map four while he drives.
#include "../StartTown.h"
#include "player/tasks/NextStep.h"
#include "player/tasks/TaskManager.h"
#include "state/cars/OwnedCars.h"
#include "world/DayNightManager.h"

#include <benchmark/benchmark.h>

#include <string>

namespace {

void LookForNextStep(benchmark::State& state)
{
    constexpr int Models = 103, FirstSteps = 20;
    Prefs::DeleteAll();
    Prefs::SetInt("FirstStart", 0);
    Prefs::SetInt("CarsSold", 2);
    Prefs::SetInt("Money", 60000);
    Prefs::SetInt("Day", 3);
    for (int i = 1; i <= FirstSteps; ++i)
        Prefs::SetInt("Task-" + std::to_string(i), 1);
    for (int i = 0; i < state.range(0); ++i)
        OwnedCars::Add({.carId = i * 4 % Models});
    if (!StartTown(state))
        return;
    const Hearthforge::TaskManager& list = *Hearthforge::TaskManager::Instance;
    for (int i = 0; i < 60 * 60 && !list.InHand(); ++i)
        RunFrame();
    if (!list.InHand())
        state.SkipWithError("nobody asks him for anything");
    DayNightManager::Instance->isDark = state.range(1) != 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(Hearthforge::NextStep::Of(list, list.InHand()));
    Game::End();
}
BENCHMARK(LookForNextStep)
    ->ArgNames({"cars", "night"})
    ->ArgsProduct({{0, 24, 240}, {0, 1}})
    ->Unit(benchmark::kMicrosecond);

}
