// One physics step of a street full of cars: driven ones, and parked ones that should cost nothing.
#include "../StartRenderer.h"
#include "engine/content/Content.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/ModelData.h"
#include "packages/vehicle/CarController.h"

#include <benchmark/benchmark.h>

#include <cmath>

namespace {

// Gentle hills of 800 by 800 metres, 80,000 triangles.
MeshData MakeHills()
{
    // Squares along a side; the corners are one more, 201 to a row. The 201 and 202 in the indices
    // below follow from this and must change with it.
    constexpr int Side = 200;
    MeshData mesh;
    for (int z = 0; z <= Side; ++z)
        for (int x = 0; x <= Side; ++x)
            mesh.positions.push_back({float(x) * 4, std::sin(float(x + z) * 0.05f) * 0.5f, float(z) * 4});
    for (uint32_t z = 0; z < Side; ++z)
        for (uint32_t x = 0; x < Side; ++x)
            for (const uint32_t corner : {0u, 201u, 1u, 1u, 201u, 202u})
                mesh.indices.push_back(z * 201 + x + corner);
    return mesh;
}

void CarsOnTheRoad(benchmark::State& state)
{
    const int drivenCount = int(state.range(0)), parkedCount = int(state.range(1));
    StartRenderer(16, 16);
    SceneObject* street = SceneObject::Create("street");
    SceneObject* hills = SceneObject::CreateTemplate("hills");
    hills->Add<MeshCollider>()->SetMesh(MakeHills());
    hills->Instantiate(street);
    hills->Destroy();
    std::vector<CarController*> driven;
    for (int i = 0; i < drivenCount + parkedCount; ++i) {
        // Twelve to a row. Even the last of 200 cars, at z 690, is still on the hills, and 1.2 is
        // above their highest point of 0.5.
        const Vec3 place(50 + float(i % 12) * 60, 1.2f, 50 + float(i / 12) * 40);
        CarController* car = Content::Template("car" + std::to_string(i % 103))
                                 ->Instantiate(place, Quat(1, 0, 0, 0), street)
                                 ->Get<CarController>();
        // The first ones drive; the rest are kinematic, with their controller off.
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
        // The throttle drops at 50, so the cars keep rolling at about that speed, and all steer
        // alike between 0.2 and 0.8.
        for (CarController* car : driven)
            car->inputs = {.throttle = car->Speed() < 50 ? 0.7f : 0.1f,
                           .steering = 0.5f + 0.3f * std::sin(time)};
        time += 0.02f;
        Loop::RunFrame(0.02);
    };
    // Four seconds to drop onto the ground and gather speed before timing.
    for (int i = 0; i < 200; ++i)
        runStep();
    for (auto _ : state)
        runStep();
    street->Destroy();
    Loop::RunFrame(0.02);
}
// The empty street comes first: what it costs is to be subtracted from the other two.
BENCHMARK(CarsOnTheRoad)->Args({0, 0})->Args({40, 0})->Args({0, 200})->Unit(benchmark::kMicrosecond);

}
