/*
 * Runs a frame as one fixed sequence, from clocks and queued log lines through new components,
 * physics and frame callbacks to drawing and the freeing of what was destroyed. Other code joins
 * through hooks, kept in one list per moment and run by ascending order; an exception in one is
 * reported and the next still runs. While the game is frozen, physics, delayed calls and routines
 * are left out, but component callbacks and the other hooks go on.
 */
#include "engine/core/Loop.h"

#include "engine/core/Clock.h"
#include "engine/core/Components.h"
#include "engine/core/DelayedCalls.h"
#include "engine/core/Failure.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Scene.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

struct Action {
    int order;
    void (*run)();
};

constexpr int MomentCount = int(Loop::Moment::Shutdown) + 1;

std::vector<Action>& ActionsAt(Loop::Moment moment)
{
    // Hooks register from static initialisers in several files, whose order isn't fixed, so the
    // lists are made at the first call.
    static std::array<std::vector<Action>, MomentCount> actions;
    return actions[size_t(moment)];
}

double untilStep = 0;
bool isQuitting = false;

void RunHooks(Loop::Moment moment)
{
    for (const Action& action : ActionsAt(moment)) {
        try {
            action.run();
        } catch (...) {
            ReportFailure("Loop.Hook");
        }
    }
}

// What starts may bring others to life; a chain without end goes on in the next frame.
void StartAllNew()
{
    constexpr int LongestChain = 10;
    for (int i = 0; i < LongestChain && Components::StartNew(); ++i)
        continue;
}

void StepPhysics()
{
    untilStep += Clock::GameFrame();
    RunHooks(Loop::Moment::BeforeSteps);
    // What is left stays for the next frame: with steps of 0.02 s, 0.05 s give two steps and leave
    // 0.01, which PartOfStep() tells as 0.5.
    while (untilStep >= Clock::PhysicsStep) {
        untilStep -= Clock::PhysicsStep;
        Components::CallPhysicsStep();
        RunHooks(Loop::Moment::PhysicsStep);
        Routines::Step(Routines::Queue::PhysicsStep);
    }
    RunHooks(Loop::Moment::AfterSteps);
}

}

Loop::Hook::Hook(Moment moment, int order, void (*action)())
{
    std::vector<Action>& actions = ActionsAt(moment);
    // Goes behind those of equal order, so these run in the order they registered.
    actions.insert(std::ranges::upper_bound(actions, order, {}, &Action::order), {order, action});
}

void Loop::RunFrame(double seconds)
{
    Clock::BeginFrame(seconds);
    Routines::BeginFrame();
    Log::DeliverQueued();
    RunHooks(Moment::Begin);
    StartAllNew();
    if (!IsFrozen())
        StepPhysics();
    Components::CallFrame();
    // Asked anew, as a callback may have frozen or thawed the game since the physics.
    if (!IsFrozen()) {
        DelayedCalls::MakeDue();
        Routines::Step(Routines::Queue::Frame);
    }
    RunHooks(Moment::AfterFrame);
    Components::CallLateFrame();
    StartAllNew();
    RunHooks(Moment::AfterLateFrame);
    RunHooks(Moment::Draw);
    if (!IsFrozen())
        Routines::Step(Routines::Queue::EndOfFrame);
    RunHooks(Moment::End);
    Components::FreeDestroyed();
}

float Loop::PartOfStep()
{
    return float(untilStep / Clock::PhysicsStep);
}

void Loop::Leave()
{
    RunHooks(Moment::Leave);
}

void Loop::Pause()
{
    Components::Tell(Components::Moment::AppPaused);
    Leave();
}

void Loop::Resume()
{
    Components::Tell(Components::Moment::AppResumed);
}

void Loop::Freeze(SceneObject& awake)
{
    if (!IsFrozen()) {
        // Comes before the narrowing, so that the trees about to be held still hear of it.
        Pause();
        Clock::SetGameStopped(true);
    }
    Components::LiveOnlyBelow(&awake);
}

void Loop::Thaw()
{
    if (!IsFrozen())
        return;
    Clock::SetGameStopped(false);
    // All trees live again before Resume(), or those held back would miss it.
    Components::LiveOnlyBelow(nullptr);
    Resume();
}

bool Loop::IsFrozen()
{
    return Clock::IsGameStopped();
}

void Loop::LoseFocus()
{
    Components::Tell(Components::Moment::FocusLost);
    Leave();
}

void Loop::Quit()
{
    isQuitting = true;
}

bool Loop::IsQuitting()
{
    return isQuitting;
}

void Loop::Shutdown()
{
    isQuitting = true;
    Components::Tell(Components::Moment::AppQuitting);
    // Unload() has to take the scene off the list, or this never ends.
    while (!Scene::All().empty())
        Scene::All().front()->Unload();
    Leave();
    Components::FreeDestroyed();
    RunHooks(Moment::Shutdown);
}
