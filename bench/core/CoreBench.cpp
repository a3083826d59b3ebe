// What the engine core costs each frame, beside the plain C++ that would do the same.
#include "engine/core/Allocations.h"
#include "engine/core/Clock.h"
#include "engine/core/Components.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"

#include <benchmark/benchmark.h>

#include <memory>
#include <random>

namespace {

// FrameCallsPlain and FrameCalls share this number, so their times can be compared directly.
constexpr int ComponentCount = 20'000;
constexpr int RoutineCount = 10'000;

class Spinner : public Component {
    MEMBERS_BY_NAME

public:
    float angle = 0;

protected:
    void OnFrame() override { angle += 0.5f; }
};

class Sleeper : public Component {
    MEMBERS_BY_NAME

public:
    bool isWoken = false;
    // The wait is over a thousand million seconds and the bench's frames last 0.001 each, so the
    // routine stays asleep throughout.
    Routine Sleep() { co_await Wait::Seconds(1e9f); }
    Routine Watch()
    {
        // Nothing here sets isWoken, so the condition stays false and the routine keeps waiting.
        // The lambda holds this, so the Sleeper must live as long as the wait.
        co_await Wait::Until([this] { return isWoken; });
    }
};

// As large as a Spinner, so that both kinds take the same room in memory. If a Spinner had 64
// bytes, rest would get 64 - 8 - 4 = 52, and the pointer to the virtual table, rest and angle
// would fill 64 again.
struct PlainSpinner {
    virtual ~PlainSpinner() = default;
    virtual void OnFrame() { angle += 0.5f; }
    char rest[sizeof(Spinner) - sizeof(void*) - sizeof(float)];
    float angle = 0;
};

}

KIND(Spinner, Component) {}
KIND(Sleeper, Component) {}

namespace {

// The measure for FrameCalls: one virtual call for each object, every object allocated by itself.
void FrameCallsPlain(benchmark::State& state)
{
    std::vector<std::unique_ptr<PlainSpinner>> spinners;
    for (int i = 0; i < ComponentCount; ++i)
        spinners.push_back(std::make_unique<PlainSpinner>());
    for (auto _ : state)
        for (const auto& spinner : spinners)
            spinner->OnFrame();
}
BENCHMARK(FrameCallsPlain)->Unit(benchmark::kMicrosecond);

void FrameCalls(benchmark::State& state)
{
    SceneObject* parent = SceneObject::Create("spinners");
    for (int i = 0; i < ComponentCount; ++i)
        SceneObject::Create("spinner", parent)->Add<Spinner>();
    // Gives the new spinners their first frame before the timing, which then covers CallFrame
    // without the rest of the loop.
    Loop::RunFrame(0.001);
    for (auto _ : state)
        Components::CallFrame();
    parent->Destroy();
    Loop::RunFrame(0.001);
}
BENCHMARK(FrameCalls)->Unit(benchmark::kMicrosecond);

// The routine is a template argument, so both ways of waiting go through the same setup and the
// same loop.
template <Routine (Sleeper::*routine)()>
void WaitingRoutines(benchmark::State& state)
{
    SceneObject* object = SceneObject::Create("sleepers");
    Sleeper* sleeper = object->Add<Sleeper>();
    for (int i = 0; i < RoutineCount; ++i)
        sleeper->StartRoutine((sleeper->*routine)());
    Loop::RunFrame(0.001);
    const size_t before = AllocationCount();
    // A whole frame of the loop, unlike in FrameCalls, with 10,000 routines waiting in it.
    for (auto _ : state)
        Loop::RunFrame(0.001);
    state.counters["allocations"] = double(AllocationCount() - before);
    object->Destroy();
    Loop::RunFrame(0.001);
}
BENCHMARK(WaitingRoutines<&Sleeper::Sleep>)->Unit(benchmark::kMicrosecond);
BENCHMARK(WaitingRoutines<&Sleeper::Watch>)->Unit(benchmark::kMicrosecond);

// Following 20,000 targets in no order of memory, by plain pointers and by references.
template <class Pointer>
void Follow(benchmark::State& state)
{
    SceneObject* parent = SceneObject::Create("targets");
    std::vector<Pointer> targets;
    for (int i = 0; i < ComponentCount; ++i)
        targets.push_back(SceneObject::Create("target", parent)->Add<Spinner>());
    // The fixed seed gives both kinds of pointer the same order, and the same one again in each
    // run.
    std::ranges::shuffle(targets, std::minstd_rand(7));
    for (auto _ : state) {
        // The sum is handed to DoNotOptimize, since the compiler could otherwise drop the loop
        // that reads the angles.
        float sum = 0;
        for (const Pointer& target : targets)
            sum += target->angle;
        benchmark::DoNotOptimize(sum);
    }
    parent->Destroy();
    Loop::RunFrame(0.001);
}
BENCHMARK(Follow<Spinner*>)->Unit(benchmark::kMicrosecond);
BENCHMARK(Follow<Ref<Spinner>>)->Unit(benchmark::kMicrosecond);

}
