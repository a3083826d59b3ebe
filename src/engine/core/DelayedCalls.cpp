/*
 * Makes calls on components after a span of game time, once or repeatedly. Each pending call has a
 * place in calls, linked into a list of its component, while dues is a heap that tells which comes
 * next. Add fills both; Cancel frees only the place, and the heap's entry is later recognised as
 * outdated by its order number. MakeDue takes out what is due by now, then makes those calls one
 * by one.
 */
#include "engine/core/DelayedCalls.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Kind.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

using Function = void (Component::*)();

// An operation that is listed, or a function that isn't: both ways to name one lead to the same target.
struct Target {
    const Operation* operation = nullptr;
    Function function = nullptr;
    bool operator==(const Target&) const = default;
};

struct Call {
    Component* component = nullptr;
    Target target;
    double every = 0;
    uint64_t order = 0;              // none: its place is free
    uint32_t next = 0, previous = 0; // of the same component, or of the free places
};

struct Due {
    double at;
    uint64_t order;
    uint32_t call;
    bool operator<(const Due& other) const // the heap has the earliest on top
    {
        // Turned round, because the standard heap keeps the greatest on top. At equal times the
        // call added first goes first: of orders 3 and 4, 3 is on top.
        return at != other.at ? at > other.at : order > other.order;
    }
    bool IsPending() const;
};

// Place 0 is never given out, so a 0 in any link means the end of the list.
std::vector<Call> calls(1); // the first is none
std::vector<Due> dues;      // a heap; those of cancelled calls stay for a while
uint32_t firstFree = 0;
size_t pendingCount = 0;
uint64_t lastOrder = 0;

bool Due::IsPending() const
{
    // End sets the order to 0 and a new call gets a higher number, so an old entry can't match a
    // place that has been given to another call.
    return calls[call].order == order;
}

Target TargetOf(const Component& component, const DelayedOperation& wanted)
{
    const Kind& kind = component.GetKind();
    if (!wanted.function)
        return {kind.FindOperation(wanted.name, {})};
    // Looks from the component's own kind up through its bases, so a function given by pointer
    // finds the operation listed for it and equals the same one given by name.
    for (const Kind* each = &kind; each; each = each->Base())
        for (const Operation& operation : each->Operations())
            if (operation.parameters.empty() &&
                std::memcmp(operation.member, &wanted.function, sizeof wanted.function) == 0)
                return {&operation};
    return {nullptr, wanted.function};
}

void AddDue(const Due& due)
{
    // Outdated entries are dropped only when they outweigh the pending ones: with 10 pending, once
    // the heap holds more than 120. Erasing breaks the heap's order, so it is built again.
    if (dues.size() > 2 * pendingCount + 100) {
        std::erase_if(dues, [](const Due& each) { return !each.IsPending(); });
        std::make_heap(dues.begin(), dues.end());
    }
    dues.push_back(due);
    std::push_heap(dues.begin(), dues.end());
}

}

void DelayedCalls::Add(Component& component, const DelayedOperation& operation, float after, float every)
{
    if (component.Id() == RefId()) // destroyed: nobody would cancel the call any more
        return;
    const Target target = TargetOf(component, operation);
    if (target == Target()) {
        Log::Error("{} has no operation {} to call later", component.GetKind().Name(), operation.name);
        return;
    }
    uint32_t place = firstFree;
    if (place)
        firstFree = calls[place].next;
    else {
        place = uint32_t(calls.size());
        calls.emplace_back();
    }
    // New calls go to the front of the component's list, so adding needs no walk.
    const uint32_t next = std::exchange(component.firstDelayedCall, place);
    if (next)
        calls[next].previous = place;
    calls[place] = {&component, target, every, ++lastOrder, next, 0};
    ++pendingCount;
    AddDue({Clock::GameTime() + after, lastOrder, place});
}

void DelayedCalls::End(uint32_t place)
{
    Call& call = calls[place];
    if (call.next)
        calls[call.next].previous = call.previous;
    if (call.previous)
        calls[call.previous].next = call.next;
    else
        call.component->firstDelayedCall = call.next;
    // Back to the free places. This overwrites the links, so the neighbours have to be joined
    // before it.
    call = {.next = std::exchange(firstFree, place)};
    --pendingCount;
}

void DelayedCalls::Cancel(Component& component, const DelayedOperation& operation)
{
    const Target target = TargetOf(component, operation);
    for (uint32_t place = component.firstDelayedCall; place;) {
        // Read before End, which turns next into a link of the free places.
        const uint32_t next = calls[place].next;
        if (calls[place].target == target)
            End(place);
        place = next;
    }
}

void DelayedCalls::CancelAllOf(Component& component)
{
    while (component.firstDelayedCall)
        End(component.firstDelayedCall);
}

bool DelayedCalls::IsPending(const Component& component, const DelayedOperation& operation)
{
    const Target target = TargetOf(component, operation);
    uint32_t place = component.firstDelayedCall;
    while (place && !(calls[place].target == target))
        place = calls[place].next;
    return place;
}

void DelayedCalls::MakeDue()
{
    const double now = Clock::GameTime();
    Borrowed<Due> due; // first all of them, for calls may add others
    // A call added with no delay during this round isn't in due and waits for the next MakeDue.
    while (!dues.empty() && dues.front().at <= now) {
        due->push_back(dues.front());
        std::pop_heap(dues.begin(), dues.end());
        dues.pop_back();
    }
    for (const Due& each : due) {
        if (!each.IsPending()) // an earlier one may have cancelled it
            continue;
        // A copy, because the operation may add calls, which can move the vector or reuse this
        // place.
        const Call call = calls[each.call];
        // Settled before the call, so a repeated one can cancel itself and a single one can add
        // itself again. Missed turns aren't made up: due at 3 with an interval of 1, at time 5.5
        // it runs once and is next due at 5.5, not at 4.
        if (call.every > 0)
            AddDue({std::max(each.at + call.every, now), each.order, each.call});
        else
            End(each.call);
        const char* name = call.target.operation ? call.target.operation->name : "CallLater";
        call.component->Guarded(name, [&call] {
            if (call.target.operation)
                call.target.operation->Call(*call.component, {});
            else
                (call.component->*call.target.function)();
        });
    }
}
