#include "engine/core/DelayedCalls.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Clock.h"
#include "engine/core/Component.h"
#include "engine/core/Kind.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <limits>
#include <vector>

namespace {

struct Call {
    double dueAt;
    double every;
    Ref<Component> component;
    const Operation* operation;
    uint64_t order;
};

std::vector<Call> calls;
double earliest = std::numeric_limits<double>::infinity();
uint64_t lastOrder = 0;

bool IsFor(const Call& call, const Component& component, std::string_view operation)
{
    return call.component == &component && call.operation->name == operation;
}

}

void DelayedCalls::Add(Component& component, std::string_view name, float after, float every)
{
    const Operation* operation = component.GetKind().FindOperation(name, {});
    if (!operation) {
        Log::Error("{} has no operation {} to call later", component.GetKind().Name(), name);
        return;
    }
    calls.push_back({Clock::GameTime() + after, every, &component, operation, ++lastOrder});
    earliest = std::min(earliest, calls.back().dueAt);
}

void DelayedCalls::Cancel(const Component& component, std::string_view name)
{
    std::erase_if(calls, [&](const Call& call) { return IsFor(call, component, name); });
}

void DelayedCalls::CancelAllOf(const Component& component)
{
    std::erase_if(calls, [&](const Call& call) { return call.component == &component; });
}

bool DelayedCalls::IsPending(const Component& component, std::string_view name)
{
    return std::ranges::any_of(calls, [&](const Call& call) { return IsFor(call, component, name); });
}

void DelayedCalls::MakeDue()
{
    const double now = Clock::GameTime();
    if (earliest > now)
        return;

    Borrowed<Call> due;
    std::ranges::copy_if(calls, std::back_inserter(*due),
                         [now](const Call& call) { return call.dueAt <= now; });
    std::ranges::sort(*due, [](const Call& left, const Call& right) {
        return std::pair(left.dueAt, left.order) < std::pair(right.dueAt, right.order);
    });
    for (const Call& call : due) {
        // An earlier call may have cancelled this one.
        const auto listed = std::ranges::find(calls, call.order, &Call::order);
        if (listed == calls.end())
            continue;
        if (call.every > 0)
            listed->dueAt = std::max(call.dueAt + call.every, now);
        else
            calls.erase(listed);
        Component* component = call.component.Get();
        if (!component)
            continue;
        try {
            call.operation->Call(*component, {});
        } catch (...) {
            component->ReportException(call.operation->name);
        }
    }
    earliest = std::numeric_limits<double>::infinity();
    for (const Call& call : calls)
        earliest = std::min(earliest, call.dueAt);
}
