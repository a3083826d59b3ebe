// A ride across the whole town at 20 m/s, in real time: the longest frame of our own code while scenes come
// and go, and by how much memory has grown after an hour of it.
#include "../RunFrame.h"
#include "../StartRenderer.h"
#include "app/Game.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "world/CellStreamer.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <thread>

namespace {

constexpr float Speed = 20;
constexpr Vec3 corners[] = {{-400, 12, -300}, {12, 12, 150},  {500, 12, 60},
                            {12, 12, -76},    {-87, 12, 330}, {342, 12, 165}};

double MegabytesInUse()
{
    std::ifstream file("/proc/self/statm");
    double pages = 0, resident = 0;
    file >> pages >> resident;
    return resident * 4096 / 1e6;
}

class Ride {
public:
    Ride()
    {
        eyes = SceneObject::Create("Eyes");
        eyes->SetTag("MainCamera");
        eyes->Add<Camera>()->CopySettings(*Camera::Main());
        Camera::Main()->SetEnabled(false);
        eyes->SetPosition(corners[0]);
        CellStreamer::Active->targetCamera = eyes->Get<Camera>();
    }
    void Go(float seconds)
    {
        const Vec3 goal = corners[next % std::size(corners)], way = goal - eyes->Position();
        const float left = glm::length(way), step = Speed * seconds;
        if (left <= step)
            ++next;
        else
            eyes->SetPositionAndRotation(eyes->Position() + way * (step / left), Space::LookAlong(way));
    }
    size_t next = 1;

private:
    Ref<SceneObject> eyes;
};

void TownCrossing(benchmark::State& state)
{
    StartRenderer(1280, 720);
    Prefs::SetText("DealershipName", "Brassmeadow");
    Prefs::SetInt("TrafficEnabled", 1);
    if (Game::Start({.scene = "Gameplay", .save = {}}) != Game::Beginning::Ready) {
        state.SkipWithError("there is no game");
        return;
    }
    Clock::DriveByHand(0);
    RunFrame();
    Ride ride;
    Game::ShowTown();

    using Time = std::chrono::steady_clock;
    double longest = 0;
    for (auto _ : state) {
        const Time::time_point start = Time::now();
        ride.Go(1.0f / 60);
        RunFrame();
        const std::chrono::duration<double, std::milli> time = Time::now() - start;
        longest = std::max(longest, time.count());
        std::this_thread::sleep_until(start +
                                      std::chrono::microseconds(16667)); // the loader has its own time
    }
    state.counters["longest frame, ms"] = longest;

    const double before = MegabytesInUse();
    constexpr float Frame = 0.1f;
    for (float seconds = 0; seconds < 3600; seconds += Frame) {
        ride.Go(Frame);
        Clock::MoveByHand(Frame);
        Loop::RunFrame(Frame);
        while (!CellStreamer::Active->IsReady())
            RunFrame();
    }
    state.counters["MB"] = before;
    state.counters["MB after an hour"] = MegabytesInUse();
    Game::End();
}
BENCHMARK(TownCrossing)->Iterations(90 * 60)->Unit(benchmark::kMillisecond);

}
