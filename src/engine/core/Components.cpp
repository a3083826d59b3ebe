/*
 * Keeps every component of the scenes by kind and takes each through its life. Enable puts a
 * component into comingAlive; StartNew calls its OnStarted and moves it to the running list of its
 * kind, which the frame calls walk. Disable only leaves a hole in that list, and Destroy only
 * hands the memory to destroyed, so loops and callers further up the stack keep valid positions
 * and pointers. FreeDestroyed closes the holes and frees the memory, and so must not run inside
 * any of those calls.
 */
#include "engine/core/Components.h"

#include "engine/core/DelayedCalls.h"
#include "engine/core/Kind.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

#include <algorithm>
#include <memory>

namespace {

struct Population {
    const Kind* kind;
    std::vector<Component*> inScene; // hidden ones too, in no order
    std::vector<Component*> running; // in the order they came alive; holes where one has stopped
    bool hasHoles = false;
};

std::vector<Population> populations; // by the kinds' numbers
// References, not pointers: one that is destroyed while it waits reads as none in StartNew.
std::vector<Ref<Component>> comingAlive;
std::vector<std::unique_ptr<Referable>> destroyed;
Ref<SceneObject> onlyAwake;

// The kinds' numbers are the indices. The table grows when more kinds are known than at the last
// call, and that can move it, so a Population& shouldn't be kept across calls that may register
// kinds.
Population& PopulationOf(const Kind& kind)
{
    if (populations.size() < Kinds::All().size()) {
        populations.resize(Kinds::All().size());
        for (const Kind* each : Kinds::All())
            populations[each->Number()].kind = each;
    }
    return populations[kind.Number()];
}

// A failing call ends only itself: the loop goes on behind it.
template <class Call>
void CallRunning(const std::vector<const Kind*>& kinds, const char* callback, Call call)
{
    const SceneObject* const awake = onlyAwake.Get();
    for (const Kind* kind : kinds) {
        const std::vector<Component*>& running = PopulationOf(*kind).running;
        const RunningCall runningCall(kind, callback);
        // The index lives outside the try and moves on before each call. If the second of three
        // throws, i is already 2, and the outer loop enters a new try at the third. One try thus
        // serves a whole run of calls instead of one for each.
        size_t i = 0;
        Component* current = nullptr;
        while (i < running.size()) {
            try {
                while (i < running.size()) {
                    current = running[i++];
                    // A hole is one that was disabled since the last FreeDestroyed, perhaps by a
                    // call earlier in this very loop.
                    if (current && (!awake || current->Object().IsBelow(*awake)))
                        call(*current);
                }
            } catch (...) {
                Components::ReportException(*current, callback);
            }
        }
    }
}

const std::vector<const Kind*>& KindsCalled(bool Callbacks::*call)
{
    static std::vector<const Kind*> lists[3];
    std::vector<const Kind*>& list = lists[call == &Callbacks::frame       ? 0
                                           : call == &Callbacks::lateFrame ? 1
                                                                           : 2];
    static size_t known[3];
    size_t& knownKinds = known[&list - lists];
    // Each list is built once and again only when the number of kinds has changed, so a frame
    // normally costs no search or sort.
    if (knownKinds != Kinds::All().size()) {
        knownKinds = Kinds::All().size();
        list.clear();
        std::ranges::copy_if(Kinds::All(), std::back_inserter(list),
                             [call](const Kind* kind) { return kind->Handles().*call; });
        // Order() decides first and the name breaks ties: order 1 with name B comes before order 2
        // with name A. That keeps the sequence independent of the order of registration.
        std::ranges::sort(list, [](const Kind* left, const Kind* right) {
            return std::pair(left->Order(), std::string_view(left->Name())) <
                   std::pair(right->Order(), std::string_view(right->Name()));
        });
    }
    return list;
}

}

void Components::ReportException(const Component& component, const char* callback)
{
    component.ReportException(callback);
}

bool Components::StartNew()
{
    if (comingAlive.empty())
        return false;
    Borrowed<Ref<Component>> starting;
    // An OnStarted may bring others alive. They go into the emptied comingAlive and wait for the
    // next StartNew, so this loop's list doesn't change under it.
    starting->swap(comingAlive);
    for (const Ref<Component> ref : starting) {
        Component* component = ref.Get();
        if (!component)
            continue;
        // Cleared before OnStarted, so that one which is switched off and on again in there can
        // queue anew.
        component->isWaiting = false;
        // isStarted is never taken back here, so coming alive a second time brings OnEnabled but
        // no second OnStarted.
        if (component->isAlive && !component->isStarted) {
            component->isStarted = true;
            component->Guarded("OnStarted", [component] { component->OnStarted(); });
        }
    }
    for (const Ref<Component> ref : starting) {
        Component* component = ref.Get();
        // One that an OnStarted of this batch switched off is left out. One that was switched off
        // and on again is waiting once more and joins with the next batch.
        if (!component || !component->isAlive || component->isRunning || component->isWaiting)
            continue;
        const Callbacks& handled = component->GetKind().Handles();
        // Without a frame call to get, it needs no place in running, and Disable has no hole to
        // leave.
        if (!handled.frame && !handled.lateFrame && !handled.physicsStep)
            continue;
        std::vector<Component*>& running = PopulationOf(component->GetKind()).running;
        component->isRunning = true;
        component->runIndex = uint32_t(running.size());
        running.push_back(component);
    }
    return true;
}

void Components::CallFrame()
{
    CallRunning(KindsCalled(&Callbacks::frame), "OnFrame", [](Component& each) { each.OnFrame(); });
}

void Components::CallLateFrame()
{
    CallRunning(KindsCalled(&Callbacks::lateFrame), "OnLateFrame",
                [](Component& each) { each.OnLateFrame(); });
}

void Components::CallPhysicsStep()
{
    CallRunning(KindsCalled(&Callbacks::physicsStep), "OnPhysicsStep",
                [](Component& each) { each.OnPhysicsStep(); });
}

void Components::Tell(Moment moment)
{
    // Collected first, because a callback may add to or take from inScene. The references then
    // show which have been destroyed meanwhile, and isAlive which have been switched off.
    Borrowed<Ref<Component>> all;
    for (const Population& population : populations)
        for (Component* component : population.inScene)
            if (component->isAlive)
                all->push_back(component);
    for (const Ref<Component> ref : all) {
        Component* component = ref.Get();
        if (!component || !component->isAlive)
            continue;
        switch (moment) {
        case Moment::AppPaused:
            component->Guarded("OnAppPaused", [component] { component->OnAppPaused(); });
            break;
        case Moment::AppResumed:
            component->Guarded("OnAppResumed", [component] { component->OnAppResumed(); });
            break;
        case Moment::FocusLost:
            component->Guarded("OnFocusLost", [component] { component->OnFocusLost(); });
            break;
        case Moment::AppQuitting:
            component->Guarded("OnAppQuitting", [component] { component->OnAppQuitting(); });
            break;
        }
    }
}

void Components::LiveOnlyBelow(const SceneObject* awake)
{
    onlyAwake = awake;
}

void Components::FreeDestroyed()
{
    for (Population& population : populations) {
        if (!population.hasHoles)
            continue;
        population.hasHoles = false;
        // Closing up keeps the order but shifts the places: of A, hole, C the C moves from 2 to 1.
        // Its runIndex must follow, or Disable would clear another's place.
        std::erase(population.running, nullptr);
        for (uint32_t i = 0; i < population.running.size(); ++i)
            population.running[i]->runIndex = i;
    }
    // One that goes may hold the last of something else, such as a template, which is then destroyed too.
    static std::vector<std::unique_ptr<Referable>> freed;
    while (!destroyed.empty()) {
        // Destructors may add to destroyed, so the ones being freed are moved out of it first. The
        // loop ends when a round has added nothing.
        std::swap(destroyed, freed);
        freed.clear();
    }
}

void Components::FindAll(const Kind& kind, bool hiddenToo, std::vector<Component*>& found)
{
    // What the caller already had in found stays in front, unsorted; only the part added here is
    // put in order.
    const size_t first = found.size();
    for (const Population& population : populations)
        if (!population.inScene.empty() && population.kind->IsA(kind))
            std::ranges::copy_if(
                population.inScene, std::back_inserter(found),
                [hiddenToo](const Component* each) { return hiddenToo || each->Object().IsActive(); });
    std::sort(found.begin() + ptrdiff_t(first), found.end(),
              [](const Component* left, const Component* right) {
                  return left->Object().StandsBefore(right->Object());
              });
}

// Picks the same components as FindAll but keeps just the foremost in one pass, without a list or
// a sort.
Component* Components::FindFirst(const Kind& kind, bool hiddenToo)
{
    Component* first = nullptr;
    for (const Population& population : populations)
        if (!population.inScene.empty() && population.kind->IsA(kind))
            for (Component* each : population.inScene)
                if ((hiddenToo || each->Object().IsActive()) &&
                    (!first || each->Object().StandsBefore(first->Object())))
                    first = each;
    return first;
}

void Components::EnterScene(Component& component)
{
    std::vector<Component*>& inScene = PopulationOf(component.GetKind()).inScene;
    component.instanceIndex = uint32_t(inScene.size());
    inScene.push_back(&component);
}

// The last one fills the gap: taking A from A, B, C leaves C, B, with C's instanceIndex now 0. If
// the component is itself the last, it is written onto itself and then dropped. It must be in the
// scene, or its index would point at another.
void Components::LeaveScene(Component& component)
{
    std::vector<Component*>& inScene = PopulationOf(component.GetKind()).inScene;
    inScene.back()->instanceIndex = component.instanceIndex;
    inScene[component.instanceIndex] = inScene.back();
    inScene.pop_back();
}

void Components::Create(Component& component)
{
    // Set before the call, so SetEnabled works inside OnCreated, and OnDestroyed still comes after
    // an OnCreated that threw.
    component.isCreated = true;
    component.Guarded("OnCreated", [&component] { component.OnCreated(); });
}

void Components::Enable(Component& component)
{
    // Counts the Enables nested in each other over all components, so a ring of several that wake
    // one another is caught too. The throw comes before this component is changed, and ends at the
    // Guarded of an enclosing callback.
    static int depth = 0;
    struct Inside {
        Inside() { ++depth; }
        ~Inside() { --depth; }
    } const inside;
    constexpr int Deepest = 200;
    if (depth > Deepest)
        throw std::logic_error(component.GetKind().Name() + " of " + component.Object().Path() +
                               " comes alive again and again inside its own OnEnabled");
    component.isAlive = true;
    // Off and on again before StartNew leaves a single entry. It is queued before OnEnabled, so
    // whatever that call wakes starts after it.
    if (!component.isWaiting) {
        component.isWaiting = true;
        comingAlive.push_back(&component);
    }
    component.Guarded("OnEnabled", [&component] { component.OnEnabled(); });
}

void Components::Disable(Component& component)
{
    // Cleared first, so switching off or destroying it from its own OnDisabled doesn't call that
    // again.
    component.isAlive = false;
    if (component.isRunning) {
        Population& population = PopulationOf(component.GetKind());
        population.running[component.runIndex] = nullptr;
        population.hasHoles = true;
        component.isRunning = false;
    }
    component.Guarded("OnDisabled", [&component] { component.OnDisabled(); });
}

void Components::Destroy(Component& component)
{
    component.isDestroyed = true;
    if (component.isAlive) // another's OnDisabled destroyed it before its own turn
        Disable(component);
    // One whose object was never active in the scene goes without OnDestroyed, just as it had no
    // OnCreated.
    if (component.isCreated)
        component.Guarded("OnDestroyed", [&component] { component.OnDestroyed(); });
    Routines::StopAllOf(component);
    // After OnDestroyed, which can still add delayed calls. Once the references are forgotten,
    // DelayedCalls::Add refuses any more.
    DelayedCalls::CancelAllOf(component);
    component.ForgetReferences();
    FreeLater(component);
}

void Components::FreeLater(Referable& dead)
{
    // Takes ownership, so each object may be handed over only once.
    destroyed.emplace_back(&dead);
}
