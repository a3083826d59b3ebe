// The real town from its corners, high quality, without the shadow map: how much the worst view draws, and
// what a frame costs in our own code.
#include "../RunFrame.h"
#include "../StartRenderer.h"
#include "app/Game.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"

#include <benchmark/benchmark.h>

namespace {

// Eyes at the crossings, the markets, the dealership's door and on the hill.
constexpr Vec3 corners[] = {{12, 12, 150},   {212, 12, 150},   {-200, 12, 150}, {12, 12, 64},
                            {212, 12, 64},   {12, 12, -76},    {212, 12, -76},  {232, 12, 286},
                            {470, 12, 10},   {-413, 12, -320}, {-87, 12, 190},  {100, 12, -76},
                            {-268, 41, -76}, {-220, 12, 190},  {342, 12, 165},  {514, 12, 64}};

void TownViews(benchmark::State& state)
{
    StartRenderer(1280, 720);
    Quality::SetLevel(2);
    if (Game::Start({.scene = "Town", .save = {}}) != Game::Beginning::Ready) {
        state.SkipWithError("there is no town");
        return;
    }
    SceneObject* eyes = SceneObject::Create("Eyes");
    eyes->SetTag("MainCamera"); // the town comes to where it looks
    Camera& camera = *eyes->Add<Camera>();
    camera.farClip = 1500;
    camera.showsShadows = false;
    if (SceneObject* player = Find::Tagged("Player"))
        player->SetActive(false);
    Clock::DriveByHand(0);
    for (int i = 0; i < 60; ++i)
        RunFrame();
    uint32_t calls = 0, triangles = 0;
    size_t view = 0;
    for (auto _ : state) {
        eyes->SetPositionAndRotation(corners[view / 8 % std::size(corners)],
                                     Space::Yaw(float(view % 8) * 45));
        if (view++ % 8 == 0) {
            state.PauseTiming();
            Game::ShowTown();
            state.ResumeTiming();
        }
        RunFrame();
        calls = std::max(calls, Renderer::Stats().gpu.drawCalls);
        triangles = std::max(triangles, Renderer::Stats().gpu.triangles);
    }
    state.counters["worst calls"] = calls;
    state.counters["worst triangles"] = triangles;
    Game::End();
}
BENCHMARK(TownViews)->Iterations(std::size(corners) * 8)->Unit(benchmark::kMillisecond);

}
