// Rides through the whole town for an hour of the game's time, lap by lap, and after each takes a taxi from
// corner to corner: the dearest frame of our own code while scenes come and go, and by how much memory has
// grown.
//
// Each lap shows the same, so of every stretch of the way, and of every leap, the best lap counts.
#include "../StartTown.h"
#include "../ThreadTime.h"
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
        eyes = MakeEyes();
        CellStreamer::Active->targetCamera = eyes->Get<Camera>();
        LeapTo(corners[0]);
        Game::ShowTown();
    }
    void LeapTo(const Vec3& corner)
    {
        next = 1;
        driven = 0;
        eyes->SetPosition(corner);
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

// What each part of a lap cost at most, in the best lap.
class Dearest {
public:
    void Run(float seconds, size_t part)
    {
        const double start = ThreadMilliseconds();
        Clock::MoveByHand(seconds);
        Loop::RunFrame(seconds);
        now.resize(std::max(now.size(), part + 1));
        now[part] = std::max(now[part], ThreadMilliseconds() - start);
    }
    void RunUntilReady(size_t part)
    {
        while (!CellStreamer::Active->IsReady())
            Run(1.0f / 60, part);
    }
    void EndLap()
    {
        if (best.empty())
            best = now;
        std::ranges::transform(best, now, best.begin(), [](double a, double b) { return std::min(a, b); });
        now.clear();
    }
    double Frame() const { return std::ranges::max(best); }

private:
    std::vector<double> now, best;
};

void TownCrossing(benchmark::State& state)
{
    if (!StartTown(state))
        return;
    Ride ride;
    Dearest driving, leaping;
    double before = 0;
    for (auto _ : state) {
        do {
            driving.Run(0.1f, ride.StretchNow());
            driving.RunUntilReady(ride.StretchNow());
        } while (ride.Go());
        for (size_t i = std::size(corners); i-- > 0;) {
            ride.LeapTo(corners[i]);
            leaping.RunUntilReady(i);
        }
        driving.EndLap();
        leaping.EndLap();
        before = before > 0 ? before : MegabytesInUse();
    }
    state.counters["dearest frame, ms"] = driving.Frame();
    state.counters["dearest of a leap, ms"] = leaping.Frame();
    state.counters["MB"] = before;
    state.counters["MB at the end"] = MegabytesInUse();
    Game::End();
}
BENCHMARK(TownCrossing)->Iterations(Laps)->Unit(benchmark::kSecond);

}
