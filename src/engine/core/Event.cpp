#include "engine/core/Event.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Failure.h"
#include "engine/core/Kind.h"
#include "engine/core/Log.h"
#include "engine/core/RunningCall.h"

#include <algorithm>

bool EventBase::Calls(std::string_view operation) const
{
    return std::ranges::find(authored, operation, &AuthoredListener::operation) != authored.end();
}

void EventBase::CallAuthored(std::span<const Value> values) const
{
    Borrowed<AuthoredListener> listeners; // a handler may change the list
    listeners->assign(authored.begin(), authored.end());
    for (const AuthoredListener& listener : listeners) {
        Referable* target = listener.target.Get();
        if (!listener.isOn || !target)
            continue;
        const Kind& kind = target->GetKind();
        const std::string place = std::string(kind.ShortName()) + "." + listener.operation;
        std::span<const Value> arguments;
        if (listener.mode == ArgumentMode::EventValues)
            arguments = values;
        else if (listener.mode != ArgumentMode::None)
            arguments = {&listener.argument, 1};
        const RunningCall running(&kind, listener.operation);
        try {
            if (const Operation* operation = kind.FindOperationFor(listener.operation, arguments))
                operation->Call(*target, arguments);
            else
                Log::Error("{} is no operation for this event", place);
        } catch (...) {
            ReportFailure(place, target);
        }
    }
}

void EventBase::ReportException(Ref<Referable> owner)
{
    ReportFailure("Event.Listener", owner.Get());
}
