#include "engine/physics/Contacts.h"

#include "engine/core/Borrowed.h"
#include "engine/core/Kind.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Simulation.h"

#include <algorithm>
#include <array>
#include <vector>

namespace {

struct Touch {
    RefId one, other;
    auto operator<=>(const Touch&) const = default;
};

// What a simulated object stands for: a body, or a collider that stands still.
struct Side {
    Body* body = nullptr;
    SceneObject* object = nullptr;

    explicit Side(const btCollisionObject* simulated)
    {
        auto* component = static_cast<Component*>(simulated->getUserPointer());
        object = &component->Object();
        if (component->GetKind().IsA(*kindOf<Body>))
            body = static_cast<Body*>(component);
    }
};

std::vector<Touch> touching, touchingBefore;

}

void Contacts::Report()
{
    touchingBefore.swap(touching);
    touching.clear();
    btDispatcher& dispatcher = *Simulation::World().getDispatcher();

    struct Meeting {
        Ref<SceneObject> one, other;
        Ref<Body> oneBody, otherBody;
        Vec3 relativeVelocity;
        std::array<Vec3, MANIFOLD_CACHE_SIZE> points;
        size_t pointCount;
    };
    Borrowed<Meeting> meetings;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        if (manifold.getNumContacts() == 0)
            continue;
        const Side one(manifold.getBody0()), other(manifold.getBody1());
        // Who stands on something that moves doesn't fall asleep, however slow it is.
        for (const auto& [carried, carrier] :
             {std::pair(one.body, other.body), std::pair(other.body, one.body)})
            if (carried && carrier && !carried->IsKinematic() && carrier->IsKinematic() &&
                !carrier->Simulated()->getInterpolationLinearVelocity().isZero())
                carried->Wake();

        const Touch touch{one.object->Id(), other.object->Id()};
        touching.push_back(touch);
        if (std::ranges::binary_search(touchingBefore, touch))
            continue;
        Meeting& meeting = meetings->emplace_back();
        meeting.one = one.object;
        meeting.other = other.object;
        meeting.oneBody = one.body;
        meeting.otherBody = other.body;
        meeting.relativeVelocity = (other.body ? other.body->VelocityBeforeStep() : Vec3(0)) -
                                   (one.body ? one.body->VelocityBeforeStep() : Vec3(0));
        meeting.pointCount = size_t(manifold.getNumContacts());
        for (size_t point = 0; point < meeting.pointCount; ++point)
            meeting.points[point] = FromBullet(manifold.getContactPoint(int(point)).getPositionWorldOnB());
    }
    std::ranges::sort(touching);

    // Only now, for a handler may remove what the lists above speak of.
    const auto tell = [](Ref<SceneObject> object, const Collision& collision) {
        if (!object)
            return;
        Borrowed<Ref<Component>> listeners;
        listeners->assign(object->AllComponents().begin(), object->AllComponents().end());
        for (const Ref<Component> listener : listeners)
            if (Component* component = listener.Get(); component && component->IsActiveAndEnabled())
                component->Guarded("OnCollided", [&] { component->OnCollided(collision); });
    };
    for (const Meeting& meeting : meetings) {
        const std::span<const Vec3> points(meeting.points.data(), meeting.pointCount);
        tell(meeting.one, {meeting.other, meeting.otherBody, meeting.relativeVelocity, points});
        tell(meeting.other, {meeting.one, meeting.oneBody, -meeting.relativeVelocity, points});
    }
}
