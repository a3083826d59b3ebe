// One physics step of a street full of cars: driven ones, and parked ones that should cost nothing.
#include "../StartRenderer.h"
#include "engine/content/Content.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "packages/vehicle/CarController.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace {

void CarsOnTheRoad(benchmark::State& state)
{
    const int drivenCount = int(state.range(0)), parkedCount = int(state.range(1));
    StartRenderer(16, 16);
    SceneObject* street = SceneObject::Create("street");
    SceneObject* ground = SceneObject::Create("ground", street);
    ground->SetPosition({0, -0.5f, 0});
    ground->Add<BoxCollider>()->size = {4000, 1, 4000};
    std::vector<CarController*> driven;
    for (int i = 0; i < drivenCount + parkedCount; ++i) {
        const Vec3 place(float(i % 10) * 60, 0.5f, float(i / 10) * 60);
        CarController* car = Content::Template("car" + std::to_string(i % 103))
                                 ->Instantiate(place, Quat(1, 0, 0, 0), street)
                                 ->Get<CarController>();
        const bool isDriven = i < drivenCount;
        car->Get<Body>()->SetKinematic(!isDriven);
        car->SetEnabled(isDriven);
        if (!isDriven)
            continue;
        car->isDrivenFromOutside = true;
        car->StartEngine(true);
        driven.push_back(car);
    }
    float time = 0;
    const auto runStep = [&] {
        for (CarController* car : driven)
            car->inputs = {.throttle = car->Speed() < 50 ? 0.7f : 0.1f,
                           .steering = 0.5f + 0.3f * std::sin(time)};
        time += 0.02f;
        Loop::RunFrame(0.02);
    };
    for (int i = 0; i < 200; ++i)
        runStep();
    for (auto _ : state)
        runStep();
    street->Destroy();
    Loop::RunFrame(0.02);
}
BENCHMARK(CarsOnTheRoad)->Args({0, 0})->Args({40, 0})->Args({0, 200})->Unit(benchmark::kMicrosecond);

}
