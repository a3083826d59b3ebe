/*
 * Lets a component be switched and destroyed on its own. Routines and delayed calls are passed on
 * with the component as their owner. SetEnabled and Destroy change their flag before they call
 * Components, because the callbacks that run there may come back to the same methods.
 */
#include "engine/core/Component.h"

#include "engine/core/Components.h"
#include "engine/core/DelayedCalls.h"
#include "engine/core/Failure.h"
#include "engine/core/Kind.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"

#include <algorithm>

Component::~Component() = default;

void Component::SetEnabled(bool enabled)
{
    if (isEnabled == enabled)
        return;
    isEnabled = enabled;
    // While the object is inactive, or Components::Create hasn't begun, only the switch is
    // remembered.
    if (enabled && object->isActive && isCreated && !isAlive)
        Components::Enable(*this);
    else if (!enabled && isAlive)
        Components::Disable(*this);
}

void Component::Destroy()
{
    if (isDestroyed)
        return;
    // Set before OnDisabled runs, so a Destroy from in there ends at the check above.
    isDestroyed = true;
    if (isAlive)
        Components::Disable(*this);
    if (Id() == RefId()) // its OnDisabled has destroyed the whole object
        return;
    std::erase(object->components, this);
    if (object->scene)
        Components::LeaveScene(*this);
    Components::Destroy(*this);
}

void Component::ReportException(const char* callback) const
{
    ReportFailure(std::string(GetKind().ShortName()) + "." + callback, this);
}

RoutineHandle Component::StartRoutine(Routine routine)
{
    // isEnabled isn't asked: a component that is switched off may still start a routine.
    if (!object->isActive || isDestroyed) {
        Log::Error("{} of {} can't start a routine while it isn't active", GetKind().Name(), object->Name());
        return {};
    }
    return Routines::Start(*this, std::move(routine));
}

void Component::StopAllRoutines()
{
    Routines::StopAllOf(*this);
}

void Component::CallLater(const DelayedOperation& operation, float seconds)
{
    // An interval of 0 marks a call that is made once.
    DelayedCalls::Add(*this, operation, seconds, 0);
}

void Component::CallRepeatedly(const DelayedOperation& operation, float firstAfter, float every)
{
    DelayedCalls::Add(*this, operation, firstAfter, every);
}

void Component::CancelCalls(const DelayedOperation& operation)
{
    DelayedCalls::Cancel(*this, operation);
}

void Component::CancelAllCalls()
{
    DelayedCalls::CancelAllOf(*this);
}

bool Component::IsCallPending(const DelayedOperation& operation) const
{
    return DelayedCalls::IsPending(*this, operation);
}
