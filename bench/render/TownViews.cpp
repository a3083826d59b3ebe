// The real game from the town's corners, at each quality, by day and by night, with a yard full of own cars:
// what its worst view draws, shadows included, and what a frame costs in our own code.
#include "../StartTown.h"
#include "engine/render/Quality.h"
#include "meta/Deeds.h"
#include "meta/FirstUseHint.h"
#include "player/items/ItemScript.h"
#include "state/cars/OwnedCars.h"
#include "world/DayNightManager.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

namespace {

// Eyes at the crossings, the markets, in High Street, the dealership's door, in its yard and on the hill.
constexpr Vec3 corners[] = {
    {12, 12, 150},   {212, 12, 150},  {-200, 12, 150}, {12, 12, 64},     {212, 12, 64},   {12, 12, -76},
    {212, 12, -76},  {232, 12, 286},  {470, 12, 10},   {-413, 12, -320}, {-87, 12, 190},  {100, 12, -76},
    {-268, 41, -76}, {-220, 12, 190}, {342, 12, 165},  {514, 12, 64},    {-107, 12, 170}, {192, 12, 151}};
constexpr size_t Ways = 8;

struct Worst {
    uint32_t most = 0;
    size_t view = 0;
    void Count(uint32_t drawn, size_t seenFrom)
    {
        if (drawn > most)
            *this = {drawn, seenFrom};
    }
};

void TownViews(benchmark::State& state)
{
    constexpr int OwnCars = 24, Models = 103;
    StartRenderer(1280, 720);
    Quality::SetLevel(int(state.range(0)));
    Prefs::DeleteAll();
    Prefs::SetInt("FirstStart", 0);
    Prefs::SetInt("DealershipUpgradeLevel", 3);
    FirstUseHint::MarkUsed(Hearthforge::ItemType::Car); // or each would have a line round it
    for (int i = 0; i < OwnCars; ++i)
        OwnedCars::Add({.carId = i * 4 % Models});
    Prefs::SetInt(Deeds::CarSold, 1); // or it never gets night
    if (!StartTown(state))
        return;
    SceneObject* eyes = MakeEyes();
    DayNightManager::Instance->time = float(state.range(1)) * 3600;
    DayNightManager::Instance->speed = 0;

    Worst calls, triangles;
    size_t view = 0;
    for (auto _ : state) {
        eyes->SetPositionAndRotation(corners[view / Ways], Space::Yaw(float(view % Ways) * 360 / Ways));
        if (view % Ways == 0) {
            state.PauseTiming();
            Game::ShowTown();
            for (int i = 0; i < 5 * 60; ++i) // people and cars come there
                RunFrame();
            state.ResumeTiming();
        }
        RunFrame();
        calls.Count(Renderer::Stats().gpu.drawCalls, view);
        triangles.Count(Renderer::Stats().gpu.triangles, view);
        ++view;
    }
    state.counters["worst calls"] = calls.most;
    state.counters["worst triangles"] = triangles.most;
    state.SetLabel(fmt::format("calls from {} to {}, triangles from {} to {}", calls.view / Ways,
                               calls.view % Ways, triangles.view / Ways, triangles.view % Ways));
    Game::End();
}
BENCHMARK(TownViews)
    ->ArgsProduct({{0, 1, 2}, {12, 20}})
    ->ArgNames({"quality", "hour"})
    ->Iterations(std::size(corners) * Ways)
    ->Unit(benchmark::kMillisecond);

}
