#include "engine/core/Routine.h"

#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Failure.h"
#include "engine/core/Kind.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

namespace {

struct Task {
    Routine::Handle root;
    std::coroutine_handle<> waiting; // the innermost routine, where the next step begins
    Component* owner = nullptr;
    uint32_t generation = 1;
    uint32_t next = 0; // of the same owner, or of the free ones
    uint32_t previous = 0;
    bool isRunning = false;
    bool isStopped = false;
};

struct Sleeper {
    double wakesAt;
    uint64_t order;
    RefId task;
    bool operator<(const Sleeper& other) const // the heap has the earliest on top
    {
        return wakesAt != other.wakesAt ? wakesAt > other.wakesAt : order > other.order;
    }
};

struct Watcher {
    Routines::Condition condition;
    void* context;
    RefId task;
};

std::vector<Task> tasks(1); // the first is none
uint32_t firstFree = 0;
size_t taskCount = 0;
uint32_t running = 0;
uint64_t sleepOrder = 0;
std::vector<RefId> queues[3];
std::vector<RefId> dueInFrame; // those that waited for this frame
std::vector<Sleeper> gameSleepers, realSleepers;
std::vector<Watcher> watchers;
RefId asked;                         // whose condition is being asked now
std::vector<RefId> endedByCondition; // their own; they go when all have been asked
uint32_t endings = 0;                // of tasks, ever
uint32_t watchersAliveAt = 0;        // the endings after which all watchers' tasks were still there
std::vector<RefId> ready, stepping;  // kept for their memory

Task* Find(RefId id)
{
    Task& task = tasks[id.slot];
    return id.slot && task.generation == id.generation ? &task : nullptr;
}

RefId Current()
{
    return {running, tasks[running].generation};
}

void TakeDue(std::vector<Sleeper>& sleepers, double now)
{
    while (!sleepers.empty() && sleepers.front().wakesAt <= now) {
        ready.push_back(sleepers.front().task);
        std::pop_heap(sleepers.begin(), sleepers.end());
        sleepers.pop_back();
    }
}

// A condition that fails ends its routine: asked again it would fail every frame.
void AskWatchers()
{
    const size_t count = watchers.size();
    const uint32_t endingsBefore = endings;
    size_t kept = 0;
    for (size_t i = 0; i < count; ++i) {
        const Watcher watcher = watchers[i];
        if (endings != watchersAliveAt && !Find(watcher.task))
            continue;
        bool isMet = false;
        asked = watcher.task;
        try {
            isMet = watcher.condition(watcher.context);
        } catch (...) {
            ReportFailure("Routine.Wait", tasks[watcher.task.slot].owner);
            Routines::Stop(watcher.task);
        }
        if (isMet) {
            ready.push_back(watcher.task);
            continue;
        }
        if (kept != i)
            watchers[kept] = watcher;
        ++kept;
    }
    asked = {};
    watchers.erase(watchers.begin() + ptrdiff_t(kept), watchers.begin() + ptrdiff_t(count));
    if (endings == endingsBefore)
        watchersAliveAt = endings;
    for (const RefId id : std::exchange(endedByCondition, {}))
        Routines::Stop(id);
}

}

namespace {

// "Routine Hearthforge::Door::Open(int)" is reported as "Door.Open".
std::string PlaceOf(std::string_view function)
{
    function = function.substr(0, function.find('('));
    if (const size_t space = function.rfind(' '); space != function.npos)
        function.remove_prefix(space + 1);
    const size_t member = function.rfind("::");
    if (member == function.npos)
        return std::string(function);
    std::string_view owner = function.substr(0, member);
    if (const size_t outer = owner.rfind("::"); outer != owner.npos)
        owner.remove_prefix(outer + 2);
    return std::string(owner) + "." + std::string(function.substr(member + 2));
}

void End(uint32_t slot)
{
    Task& task = tasks[slot];
    if (task.next)
        tasks[task.next].previous = task.previous;
    if (task.previous)
        tasks[task.previous].next = task.next;
    else
        Routines::SetFirstOf(*task.owner, task.next);
    ++task.generation;
    ++endings;
    task.owner = nullptr;
    task.next = firstFree;
    task.previous = 0;
    firstFree = slot;
    --taskCount;
    std::exchange(task.root, nullptr).destroy(); // last, for clean-up may start or stop others
}

void StepOne(RefId id)
{
    if (!Find(id))
        return;
    const uint32_t outer = std::exchange(running, id.slot);
    tasks[id.slot].isRunning = true;
    {
        const RunningCall call(nullptr, tasks[id.slot].root.promise().function);
        tasks[id.slot].waiting.resume();
    }
    running = outer;

    Task& task = tasks[id.slot]; // the list may have moved meanwhile
    task.isRunning = false;
    if (task.root.done()) {
        const auto& promise = task.root.promise();
        if (promise.failure)
            ReportFailure(PlaceOf(promise.function), task.owner, promise.failure);
    }
    if (task.root.done() || task.isStopped)
        End(id.slot);
}

}

RoutineHandle Routines::Start(Component& owner, Routine routine)
{
    if (!routine.handle)
        return {};
    uint32_t slot = firstFree;
    if (slot)
        firstFree = tasks[slot].next;
    else {
        slot = uint32_t(tasks.size());
        tasks.emplace_back();
    }
    Task& task = tasks[slot];
    task.root = std::exchange(routine.handle, nullptr);
    task.waiting = task.root;
    task.owner = &owner;
    task.next = owner.firstRoutine;
    task.previous = 0;
    task.isStopped = false;
    if (task.next)
        tasks[task.next].previous = slot;
    owner.firstRoutine = slot;
    ++taskCount;

    RoutineHandle handle;
    handle.id = {slot, task.generation};
    StepOne(handle.id);
    return handle;
}

void Routines::Stop(RefId id)
{
    Task* task = Find(id);
    if (!task)
        return;
    if (task->isRunning)
        task->isStopped = true;
    else if (id == asked) { // the condition that stops it is a part of it
        task->isStopped = true;
        endedByCondition.push_back(id);
    } else
        End(id.slot);
}

void Routines::StopAllOf(Component& owner)
{
    uint32_t slot = owner.firstRoutine;
    while (slot) {
        if (tasks[slot].isStopped) { // its running step comes to its end first
            slot = tasks[slot].next;
            continue;
        }
        Stop({slot, tasks[slot].generation});
        slot = owner.firstRoutine; // clean-up may have changed the list
    }
}

bool Routines::IsRunning(RefId id)
{
    const Task* task = Find(id);
    return task && !task->isStopped;
}

size_t Routines::Count()
{
    return taskCount;
}

void Routines::SetFirstOf(Component& owner, uint32_t slot)
{
    owner.firstRoutine = slot;
}

void Routines::BeginFrame()
{
    dueInFrame.swap(queues[size_t(Queue::Frame)]);
}

void Routines::Step(Queue queue)
{
    std::vector<RefId>& waiting = queue == Queue::Frame ? dueInFrame : queues[size_t(queue)];
    ready.swap(waiting);
    if (queue == Queue::Frame) {
        TakeDue(gameSleepers, Clock::GameTime());
        TakeDue(realSleepers, Clock::UnscaledTime());
        AskWatchers();
    }
    stepping.swap(ready);
    for (const RefId id : stepping)
        StepOne(id);
    stepping.clear();
}

void Routines::WaitIn(Queue queue, std::coroutine_handle<> waiting)
{
    tasks[running].waiting = waiting;
    queues[size_t(queue)].push_back(Current());
}

void Routines::WaitSeconds(float seconds, bool isRealTime, std::coroutine_handle<> waiting)
{
    tasks[running].waiting = waiting;
    std::vector<Sleeper>& sleepers = isRealTime ? realSleepers : gameSleepers;
    const double now = isRealTime ? Clock::UnscaledTime() : Clock::GameTime();
    const double nextFrame = std::nextafter(now, std::numeric_limits<double>::infinity());
    sleepers.push_back({std::max(now + seconds, nextFrame), ++sleepOrder, Current()});
    std::push_heap(sleepers.begin(), sleepers.end());
}

void Routines::WaitUntil(Condition condition, void* context, std::coroutine_handle<> waiting)
{
    tasks[running].waiting = waiting;
    watchers.push_back({condition, context, Current()});
}

bool RoutineHandle::IsRunning() const
{
    return Routines::IsRunning(id);
}

void RoutineHandle::Stop()
{
    Routines::Stop(std::exchange(id, RefId()));
}
