// A frame with a full yard: what parked cars cost with all their components, over one without any.
#include "../StartRenderer.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "packages/vehicle/CarController.h"
#include "state/cars/CarLoader.h"

#include <benchmark/benchmark.h>

namespace {

// Stands the cars on one flat box, runs 100 frames so that starting them isn't measured, then
// times whole frames. The time with 60 cars less that with 0, divided by 60, gives the cost of
// one.
void ParkedCars(benchmark::State& state)
{
    StartRenderer(16, 16);
    SceneObject* yard = SceneObject::Create("yard");
    yard->Add<BoxCollider>()->size = {400, 0.1f, 400};
    for (int i = 0; i < state.range(0); ++i) {
        // Rows of ten, 3 m apart, with 6 m between rows: car 23 stands at x 9, z 12.
        const Vec3 place(float(i % 10) * 3, 0.55f, float(i / 10) * 6);
        SceneObject* car = CarLoader::Instantiate(CarLoader::KeyFor(i), place, Quat(1, 0, 0, 0), yard);
        car->Get<Body>()->SetKinematic(true);
        car->Get<CarController>()->SetEnabled(false);
    }
    for (int i = 0; i < 100; ++i)
        Loop::RunFrame(1.0 / 60);
    for (auto _ : state)
        Loop::RunFrame(1.0 / 60);
    yard->Destroy();
    Loop::RunFrame(1.0 / 60);
}
BENCHMARK(ParkedCars)->Arg(0)->Arg(60)->Unit(benchmark::kMicrosecond);

}
