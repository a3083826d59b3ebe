// Rides through the whole town for an hour of the game's time, lap by lap: the dearest frame of our own code
// while scenes come and go, and by how much memory has grown.
//
// Each lap shows the same, so of every stretch of the way the best lap counts.
#include "../RunFrame.h"
#include "../StartRenderer.h"
#include "../ThreadTime.h"
#include "app/Game.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "world/CellStreamer.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <fstream>

using namespace Dunmarrow::Streaming;

namespace {

constexpr float Step = 2; // metres a frame: 20 m/s, ten times a second
constexpr int Laps = 21;  // an hour
constexpr float Stretch = 50;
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
        CellStreamer::Active->targetCamera = eyes->Get<Camera>();
        Begin();
    }
    void Begin()
    {
        next = 1;
        driven = 0;
        eyes->SetPosition(corners[0]);
        Game::ShowTown();
    }
    bool Go() // false: the lap is over
    {
        const Vec3 way = corners[next % std::size(corners)] - eyes->Position();
        const float left = glm::length(way);
        driven += Step;
        if (left <= Step)
            return next++ < std::size(corners);
        eyes->SetPositionAndRotation(eyes->Position() + way * (Step / left), Space::LookAlong(way));
        return true;
    }
    size_t StretchNow() const { return size_t(driven / Stretch); }

private:
    Ref<SceneObject> eyes;
    size_t next = 1;
    float driven = 0;
};

void RunAndCount(float seconds, double& dearest)
{
    const double start = ThreadMilliseconds();
    Clock::MoveByHand(seconds);
    Loop::RunFrame(seconds);
    dearest = std::max(dearest, ThreadMilliseconds() - start);
}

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
    std::vector<double> best;
    for (auto _ : state) {
        std::vector<double> dearest;
        do {
            dearest.resize(ride.StretchNow() + 1);
            RunAndCount(0.1f, dearest.back());
            while (!CellStreamer::Active->IsReady())
                RunAndCount(1.0f / 60, dearest.back());
        } while (ride.Go());
        if (best.empty()) {
            best = dearest;
            state.counters["MB"] = MegabytesInUse();
        }
        std::ranges::transform(best, dearest, best.begin(),
                               [](double a, double b) { return std::min(a, b); });
        ride.Begin();
    }
    state.counters["dearest frame, ms"] = std::ranges::max(best);
    state.counters["MB at the end"] = MegabytesInUse();
    Game::End();
}
BENCHMARK(TownCrossing)->Iterations(Laps)->Unit(benchmark::kSecond);

}
