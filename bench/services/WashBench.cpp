// What hose and water of the hand wash cost in a frame, while somebody walks about with the lance and sprays
// a car over which the hose drapes; and what they allocate.
#include "../RunFrame.h"
#include "../StartRenderer.h"
#include "engine/content/Content.h"
#include "engine/core/Allocations.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"

#include <benchmark/benchmark.h>

#include <cmath>
#include <ctime>

namespace {

// The two hooks below take readings at two moments of a frame and add the differences to these
// totals; Washing sets the scene, moves the lance before each frame and divides the totals by the
// number of iterations. So "late work" covers only the span between the hooks, while the
// benchmark's own time covers the whole pass.
double begun = 0, taken = 0; // microseconds
size_t allocated = 0, allocatedBefore = 0;

double OwnTime() // others may be busy
{
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e6 + double(now.tv_nsec) / 1e3;
}

const Loop::Hook begins(Loop::Moment::AfterFrame, 1000, [] {
    begun = OwnTime();
    allocatedBefore = AllocationCount();
});
const Loop::Hook ends(Loop::Moment::AfterLateFrame, -1000, [] {
    taken += OwnTime() - begun;
    allocated += AllocationCount() - allocatedBefore;
});

void Washing(benchmark::State& state)
{
    StartRenderer(16, 16);
    Clock::DriveByHand(0);
    SceneObject* place = Content::Template("services/handwash")->Instantiate();
    SceneObject* ground = SceneObject::Create("ground", place);
    ground->Add<BoxCollider>()->size = {100, 0.02f, 100};
    ground->Get<BoxCollider>()->Refresh();
    SceneObject* car = Content::Template("car3")->Instantiate({0, 0.55f, -4.3f}, Quat(1, 0, 0, 0), place);
    // Kinematic, so that physics doesn't move the car from under the hose.
    car->Get<Body>()->SetKinematic(true);
    SceneObject& lance = *place->FindBelow("FurtunSpalat");
    const Vec3 hook = lance.Position();
    SceneObject* eyes = SceneObject::Create("eyes", place);
    eyes->SetTag("MainCamera");
    eyes->Add<Camera>();
    eyes->SetPositionAndRotation({-2.5f, 1.6f, -3}, Space::LookAlong({1, -0.5f, 0}));
    // Argument 0 is the case to compare with: no water, and the lance stays at its hook, as away
    // is 0 too.
    lance.FindChild("Water")->SetActive(state.range(0) != 0);
    for (int i = 0; i < 300; ++i)
        RunFrame();
    // The hooks ran in the 300 settling frames as well, so the totals must start again here.
    taken = 0;
    allocated = 0;
    float time = 0;
    for (auto _ : state) {
        time += 1.0f / 60;
        // With argument 1 this swings between 0 and 2, which takes the lance up to 3 m aside, 0.4
        // m down and 2 m along z.
        const float away = float(state.range(0)) * (1 + std::sin(time));
        lance.SetPosition(hook + Vec3(-1.5f * away, -0.2f * away, away));
        RunFrame();
    }
    const double frames = double(state.iterations());
    state.counters["late work, us"] = taken / frames;
    state.counters["allocations"] = double(allocated) / frames;
    place->Destroy();
    RunFrame();
}
BENCHMARK(Washing)->Arg(0)->Arg(1)->Iterations(600)->Unit(benchmark::kMicrosecond);

}
