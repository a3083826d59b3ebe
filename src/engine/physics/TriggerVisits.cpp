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
    uint32_t seen;           // in which look
};

std::vector<Ref<Collider>> moved;
std::vector<Visit> visits;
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

using Callback = void (Component::*)(Collider&);

void Tell(Ref<Collider> listener, Ref<Collider> visitor, const char* name, Callback callback)
{
    if (!listener || !visitor)
        return;
    Borrowed<Ref<Component>> components;
    const auto& all = listener->Object().AllComponents();
    components->assign(all.begin(), all.end());
    for (const Ref<Component> ref : components)
        if (Component* component = ref.Get(); component && visitor && component->IsActiveAndEnabled())
            component->Guarded(name, [&] { (component->*callback)(*visitor); });
}

void TellBoth(const Visit& visit, const char* name, Callback callback)
{
    Tell(visit.trigger, visit.collider, name, callback);
    // Two triggers visit each other: that is another visit.
    if (!visit.isTrigger)
        Tell(visit.collider, visit.trigger, name, callback);
}

void NoteInside(Collider& trigger, Collider& visitor)
{
    const auto known = std::ranges::find_if(visits, [&](const Visit& visit) {
        return visit.trigger == &trigger && visit.object == &visitor.Object() &&
               visit.isTrigger == visitor.isTrigger;
    });
    if (known != visits.end())
        known->seen = look;
    else
        visits.push_back({&trigger, &visitor.Object(), visitor.isTrigger, &visitor, 0});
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
    const size_t known = visits.size();
    for (const Ref<Collider> ref : changed) {
        if (!IsOn(ref))
            continue;
        Collider& collider = *ref;
        ColliderTree::NodeOf(collider).movedInLook = look;
        ColliderTree::ForEachNear(collider.WorldBounds(), [&](Collider& other) {
            if ((!collider.isTrigger && !other.isTrigger) || !CanMeet(collider, other) ||
                !Narrow::DoTouch(ColliderTree::PlaceOf(collider), ColliderTree::PlaceOf(other)))
                return;
            if (collider.isTrigger)
                NoteInside(collider, other);
            if (other.isTrigger)
                NoteInside(other, collider);
        });
    }

    // Who has neither moved nor been moved is still inside without another test.
    const auto hasMoved = [](const Visit& visit) {
        return ColliderTree::NodeOf(*visit.trigger).movedInLook == look ||
               ColliderTree::NodeOf(*visit.collider).movedInLook == look;
    };
    Borrowed<Visit> entered, stayed, left;
    for (size_t i = 0; i < visits.size(); ++i) {
        const Visit& visit = visits[i];
        if (i >= known)
            entered->push_back(visit);
        else if (!IsOn(visit.trigger) || !IsOn(visit.collider))
            continue;
        else if (visit.seen == look || !hasMoved(visit))
            stayed->push_back(visit);
        else
            left->push_back(visit);
    }
    std::erase_if(visits, [&](const Visit& visit) {
        return std::ranges::any_of(left, [&](const Visit& gone) {
            return gone.trigger == visit.trigger && gone.object == visit.object &&
                   gone.isTrigger == visit.isTrigger;
        });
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
