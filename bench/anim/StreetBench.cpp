// Thirty people on both pavements of a street, from before the player's feet to its far end: what they add to
// a frame of the main thread, with their way, their bodies, their animation and their part of the picture.
#include "../RunFrame.h"
#include "../StartRenderer.h"
#include "app/Game.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/prefs/Prefs.h"
#include "packages/people/Stroller.h"
#include "world/Face.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <array>
#include <chrono>

namespace {

constexpr int People = 30;
constexpr std::array<const char*, 8> Names{"anna", "bert", "celeste", "hanna",
                                           "kofi", "pia",  "theo",    "walter"};

using Time = std::chrono::steady_clock;

// Of several frames in a row, in microseconds: not everybody needs the same in each.
double TakenByFrame()
{
    constexpr int Frames = 12;
    const Time::time_point begin = Time::now();
    for (int i = 0; i < Frames; ++i)
        RunFrame();
    return std::chrono::duration<double, std::micro>(Time::now() - begin).count() / Frames;
}

double Median(std::vector<double> values)
{
    std::ranges::sort(values);
    return values[values.size() / 2];
}

void PeopleAlongAStreet(benchmark::State& state)
{
    constexpr float Begin = -20, End = 85; // along z; the player looks from -1 to the far end
    StartRenderer(1280, 720);
    Prefs::DeleteAll();
    Prefs::SetText("DealershipName", "Brassmeadow");
    if (Game::Start({.scene = "Street", .save = {}}) != Game::Beginning::Ready) {
        state.SkipWithError("there is no street");
        return;
    }
    for (const Face* face : Find::All<Face>())
        face->Object().SetActive(false);
    Clock::DriveByHand(0);
    for (int i = 0; i < 60; ++i)
        RunFrame();
    std::vector<double> empty, full;
    for (int i = 0; i < 100; ++i)
        empty.push_back(TakenByFrame());

    for (int i = 0; i < People; ++i) {
        const float side = i % 2 == 0 ? -5.2f : 5.0f, z = Begin + (End - Begin) * float(i) / People;
        SceneObject* person = Content::Template(std::string("townspeople/") + Names[size_t(i) % Names.size()])
                                  ->Instantiate(Vec3(side, 0.12f, z), Space::Yaw(0));
        person->Add<NavAgent>();
        const float way = i % 3 == 0 ? -20.0f : 20.0f; // they pass each other, and stay spread
        person->Add<Stroller>()->places = {{side, 0.12f, z + way}, {side, 0.12f, z}};
    }
    for (int i = 0; i < 120; ++i)
        RunFrame();
    for (auto _ : state)
        full.push_back(TakenByFrame());
    state.counters["empty street, us"] = Median(empty);
    state.counters["people, us"] = Median(full) - Median(empty);
    Game::End();
}
BENCHMARK(PeopleAlongAStreet)->Iterations(100)->Unit(benchmark::kMicrosecond);

}
