/*
 * Tells the bay what enters and leaves a trigger: a truck that is towing a car is noted there, and
 * the player sees the progress of a running job until he goes. Derived zones supply the bay, and
 * may have none at the moment.
 */
#include "services/JobZone.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "player/HeroPlayerScript.h"
#include "services/ServiceBay.h"
#include "services/TimedJob.h"
#include "state/cars/CarCustomization.h"

KIND(Hearthforge::JobZone, Component) {}

namespace Hearthforge {

static bool IsPlayer(const Collider& visitor)
{
    return !visitor.isTrigger && visitor.Object().HasTag("Player");
}

static bool IsTowTruck(const Collider& visitor)
{
    // A tow truck without a car on the hook is no concern of the bay.
    const CarCustomization* car = !visitor.isTrigger && visitor.Object().HasTag("TowingTruck")
                                      ? visitor.Get<CarCustomization>()
                                      : nullptr;
    return car && car->isTowingCar;
}

void JobZone::NoteTruck(SceneObject* truck)
{
    if (ServiceBay* bay = Bay())
        bay->TowingCar = truck;
}

void JobZone::OnPlayerCame()
{
    ServiceBay* bay = Bay();
    TimedJob* job = bay ? bay->Job() : nullptr;
    if (job && job->IsUnderWay())
        job->ShowProgress();
}

void JobZone::OnPlayerLeft()
{
    if (ServiceBay* bay = Bay())
        bay->HideCountdown();
}

void JobZone::OnTriggerEntered(Collider& visitor)
{
    if (IsTowTruck(visitor)) {
        NoteTruck(&visitor.Object());
    } else if (IsPlayer(visitor)) {
        // Set even when no job runs, so that leaving hides a countdown that began during the
        // visit.
        isPlayerInside = true;
        OnPlayerCame();
    }
}

void JobZone::OnTriggerLeft(Collider& visitor)
{
    if (IsTowTruck(visitor))
        NoteTruck(nullptr);
    else if (IsPlayer(visitor))
        LetPlayerGo();
}

void JobZone::LetPlayerGo()
{
    // Both ways of leaving end here; clearing the flag first lets OnPlayerLeft run once a visit.
    if (std::exchange(isPlayerInside, false))
        OnPlayerLeft();
}

void JobZone::OnFrame()
{
    // Ends the visit by distance, even if no collider was reported as leaving.
    if (isPlayerInside && HeroPlayerScript::IsFarFrom(*this))
        LetPlayerGo();
}

}
