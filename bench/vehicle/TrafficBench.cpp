// A frame of the whole game on High Street, with the street empty (0) and with traffic on it (1).
#include "../StartTown.h"
#include "engine/render/Quality.h"
#include "packages/traffic/TrafficFlow.h"
#include "packages/traffic/TrafficManager.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

void Traffic(benchmark::State& state)
{
    StartRenderer(1280, 720);
    Quality::SetLevel(1);
    if (!StartTown(state, state.range(0) > 0))
        return;
    Camera::Main()->Object().SetPositionAndRotation({-10, 12, 146}, Space::Yaw(88));
    Game::ShowTown();
    for (int i = 0; i < 40 * 60; ++i)
        RunFrame();
    for (auto _ : state)
        RunFrame();
    if (TrafficManager::Instance)
        state.counters["cars"] =
            double(std::ranges::count_if(TrafficManager::Instance->Flow().cars, &TrafficCar::isOn));
    state.counters["calls"] = Renderer::Stats().gpu.drawCalls;
    Game::End();
}
BENCHMARK(Traffic)->Arg(0)->Arg(1)->Iterations(600)->Unit(benchmark::kMillisecond);

}
