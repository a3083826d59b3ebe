#include "engine/physics/TriggerVisits.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Kind.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderTree.h"

#include <algorithm>
#include <vector>

namespace {

struct Visit {
    Ref<Collider> trigger;
    Ref<SceneObject> object; // the visitor
    bool isTrigger;          // of the visitor's colliders those that are, or those that aren't
    Ref<Collider> collider;  // the first that was met
    bool isStayHeard;
    uint32_t entered, seen; // in which look

    auto Key() const { return std::tuple(trigger.Id(), object.Id(), isTrigger); }
};

std::vector<Ref<Collider>> moved;
std::vector<Visit> visits; // in the order of their keys
uint32_t look = 0;

const Loop::Hook forget(Loop::Moment::End, 0, &TriggerVisits::ForgetWhatIsOff);

bool IsOn(Ref<Collider> collider)
{
    return collider && collider->Shape();
}

bool CanMeet(const Collider& one, const Collider& other)
{
    const Body* oneBody = one.AttachedBody();
    const Body* otherBody = other.AttachedBody();
    if (&one.Object() == &other.Object() || (oneBody && oneBody == otherBody))
        return false;
    return oneBody || otherBody || one.IsCharacter() || other.IsCharacter();
}

bool Handles(const Collider& listener, bool Callbacks::*callback)
{
    return std::ranges::any_of(listener.Object().AllComponents(), [callback](const Component* component) {
        return component->GetKind().Handles().*callback;
    });
}

// Of two triggers each has a visit of its own.
bool IsHeard(const Collider& trigger, const Collider& visitor, bool Callbacks::*callback)
{
    return Handles(trigger, callback) || (!visitor.isTrigger && Handles(visitor, callback));
}

using Callback = void (Component::*)(Collider&);

void Tell(Ref<Collider> listener, Ref<Collider> visitor, const char* name, Callback callback)
{
    if (!listener || !visitor)
        return;
    Borrowed<Ref<Component>> components;
    for (const Component* component : listener->Object().AllComponents())
        if (component->GetKind().Handles().trigger)
            components->push_back(component);
    for (const Ref<Component> ref : components)
        if (Component* component = ref.Get(); component && visitor && component->IsActiveAndEnabled())
            component->Guarded(name, [&] { (component->*callback)(*visitor); });
}

void TellBoth(const Visit& visit, const char* name, Callback callback)
{
    Tell(visit.trigger, visit.collider, name, callback);
    if (!visit.isTrigger)
        Tell(visit.collider, visit.trigger, name, callback);
}

void NoteInside(Collider& trigger, Collider& visitor)
{
    Visit visit{&trigger, &visitor.Object(), visitor.isTrigger, &visitor, false, look, look};
    const auto place = std::ranges::lower_bound(visits, visit.Key(), {}, &Visit::Key);
    if (place != visits.end() && place->Key() == visit.Key()) {
        place->seen = look;
        return;
    }
    visit.isStayHeard = IsHeard(trigger, visitor, &Callbacks::triggerStayed);
    visits.insert(place, visit);
}

}

void TriggerVisits::NoteMoved(Collider& collider)
{
    moved.push_back(&collider);
}

void TriggerVisits::Look()
{
    ++look;
    Borrowed<Ref<Collider>> changed;
    changed->swap(moved);
    for (const Ref<Collider> ref : changed) {
        if (!IsOn(ref))
            continue;
        Collider& collider = *ref;
        ColliderTree::NodeOf(collider).movedInLook = look;
        const auto meet = [&](Collider& other) {
            const bool isVisited = collider.isTrigger && IsHeard(collider, other, &Callbacks::trigger);
            const bool isVisitor = other.isTrigger && IsHeard(other, collider, &Callbacks::trigger);
            if ((!isVisited && !isVisitor) || !CanMeet(collider, other) ||
                !Narrow::DoTouch(ColliderTree::PlaceOf(collider), ColliderTree::PlaceOf(other)))
                return;
            if (isVisited)
                NoteInside(collider, other);
            if (isVisitor)
                NoteInside(other, collider);
        };
        ColliderTree::ForEachNear(collider.WorldBounds(), meet, !collider.isTrigger);
    }

    // Who has neither moved nor been moved is still inside without another test.
    const auto hasMoved = [](const Visit& visit) {
        return ColliderTree::NodeOf(*visit.trigger).movedInLook == look ||
               ColliderTree::NodeOf(*visit.collider).movedInLook == look;
    };
    Borrowed<Visit> entered, stayed, left;
    std::erase_if(visits, [&](const Visit& visit) {
        if (visit.entered == look)
            entered->push_back(visit);
        else if (!IsOn(visit.trigger) || !IsOn(visit.collider))
            return false;
        else if (visit.seen != look && hasMoved(visit)) {
            left->push_back(visit);
            return true;
        } else if (visit.isStayHeard)
            stayed->push_back(visit);
        return false;
    });

    for (const Visit& visit : left)
        TellBoth(visit, "OnTriggerLeft", &Component::OnTriggerLeft);
    for (const Visit& visit : entered)
        TellBoth(visit, "OnTriggerEntered", &Component::OnTriggerEntered);
    for (const Visit& visit : stayed)
        TellBoth(visit, "OnTriggerStayed", &Component::OnTriggerStayed);
}

void TriggerVisits::ForgetWhatIsOff()
{
    std::erase_if(visits, [](Visit& visit) {
        if (!IsOn(visit.trigger) || !visit.object)
            return true;
        if (IsOn(visit.collider))
            return false;
        // Another collider of the same object may still be inside; the next look tells.
        for (Component* component : visit.object->AllComponents())
            if (component->GetKind().IsA(*kindOf<Collider>)) {
                auto* other = static_cast<Collider*>(component);
                if (other->Shape() && other->isTrigger == visit.isTrigger) {
                    visit.collider = other;
                    NoteMoved(*other);
                    return false;
                }
            }
        return true;
    });
}
