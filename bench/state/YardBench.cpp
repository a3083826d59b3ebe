// A frame on the yard of the largest dealership with so many cars: those that find no place on it stand
// beside it. Three buyers are on their way to them, and traffic is in the street. `logic` is what the game
// itself takes of it: all but physics, drawing and sound.
#include "../StartTown.h"
#include "engine/core/Find.h"
#include "engine/core/Loop.h"
#include "packages/traffic/TrafficFlow.h"
#include "packages/traffic/TrafficManager.h"
#include "player/HeroPlayerScript.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "trading/BuyerController.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

namespace {

using Time = std::chrono::steady_clock;

Time::time_point physicsBegins, logicBegins;
Time::duration physics, logic; // of this frame

// From before the first physics step to layout and drawing.
const Loop::Hook begins(Loop::Moment::BeforeSteps, -1000, [] { physicsBegins = Time::now(); });
const Loop::Hook changes(Loop::Moment::AfterSteps, 1000, [] {
    logicBegins = Time::now();
    physics = logicBegins - physicsBegins;
});
const Loop::Hook ends(Loop::Moment::AfterLateFrame, -1000, [] { logic = Time::now() - logicBegins; });

double Milliseconds(Time::duration duration)
{
    return std::chrono::duration<double, std::milli>(duration).count();
}

void FullYard(benchmark::State& state)
{
    constexpr int Models = 103, Buyers = 3;
    StartRenderer(1280, 720);
    Prefs::DeleteAll();
    Prefs::SetInt("FirstStart", 0);
    Prefs::SetInt("DealershipUpgradeLevel", 3);
    for (int i = 0; i < state.range(0); ++i)
        OwnedCars::Add({.carId = i * 4 % Models});
    if (!StartTown(state))
        return;
    for (int i = 0; i < 5 * 60; ++i)
        RunFrame();
    ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    Hearthforge::HeroPlayerScript::Instance->StandAt(yard.Object().Position() + Vec3(0, 0, -8), 0);
    Game::ShowTown();

    const std::vector<SceneObject*> cars = yard.GetOwnedCars();
    for (size_t i = 0; i < std::min<size_t>(cars.size(), Buyers); ++i)
        cars[i]->Get<Hearthforge::CarInfoRandomizer>()->SaveCarSalePrice(9000);
    yard.DealershipOpen = true;
    yard.PutAllCarsOnSale();
    for (int i = 0; i < Buyers; ++i)
        SpawnBuyers::instance->ForceSpawnAllPending();
    for (int i = 0; i < 2 * 60; ++i)
        RunFrame();

    std::vector<double> taken; // ms
    double inPhysics = 0;
    for (auto _ : state) {
        RunFrame();
        taken.push_back(Milliseconds(logic));
        inPhysics += Milliseconds(physics);
    }
    std::ranges::sort(taken);
    state.counters["cars"] = double(yard.GetOwnedCars().size());
    state.counters["buyers"] = double(Find::All<Hearthforge::BuyerController>().size());
    state.counters["traffic"] =
        double(std::ranges::count_if(TrafficManager::Instance->Flow().cars, &TrafficCar::isOn));
    state.counters["physics, ms"] = inPhysics / double(taken.size());
    state.counters["logic, ms"] = taken[taken.size() / 2];
    state.counters["logic at worst, ms"] = taken.back();
    Game::End();
}
BENCHMARK(FullYard)->Arg(0)->Arg(24)->Arg(240)->Iterations(600)->Unit(benchmark::kMillisecond);

}
