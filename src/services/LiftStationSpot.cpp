#include "services/LiftStationSpot.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"
#include "services/MechanicController.h"
#include "state/Progress.h"

#include <algorithm>

KIND(Hearthforge::LiftStationSpot, Hearthforge::ServiceBay)
{
    FIELD(LiftAnimation);
    FIELD(UnlockLevel);
    FIELD(CarMechanic);
    FIELD(LockedCanvas);
    FIELD(CarSpot);
    FIELD(CharacterExitSpot);
    FIELD(TowTruckSpot);
}

namespace Hearthforge {

Ref<LiftStationSpot> LiftStationSpot::instance;
std::vector<Ref<LiftStationSpot>> LiftStationSpot::all;

template <class Test>
static LiftStationSpot* First(Test&& test)
{
    for (const Ref<LiftStationSpot>& lift : LiftStationSpot::all)
        if (lift && test(*lift))
            return lift.Get();
    return nullptr;
}

void LiftStationSpot::OnCreated()
{
    all.push_back(this);
    if (!instance)
        instance = this;
}

void LiftStationSpot::OnDestroyed()
{
    std::erase(all, Ref<LiftStationSpot>(this));
    if (!instance || instance == this)
        instance = all.empty() ? Ref<LiftStationSpot>() : all.front();
}

LiftStationSpot* LiftStationSpot::FirstFree()
{
    return First([](const LiftStationSpot& lift) { return !lift.currentCar; });
}

LiftStationSpot* LiftStationSpot::HudLift()
{
    return First([](const LiftStationSpot& lift) {
        const MechanicController* mechanic = lift.Mechanic();
        return mechanic && !mechanic->stopShowingCountdown;
    });
}

LiftStationSpot* LiftStationSpot::ForMechanic(const SceneObject* mechanic)
{
    return First(
        [mechanic](const LiftStationSpot& lift) { return mechanic && lift.CarMechanic == mechanic; });
}

MechanicController* LiftStationSpot::Mechanic() const
{
    return CarMechanic ? CarMechanic->Get<MechanicController>() : nullptr;
}

void LiftStationSpot::LiftUp()
{
    if (LiftAnimation)
        LiftAnimation->CrossFade("GarageLift", 0.1f);
}

void LiftStationSpot::LiftDown()
{
    if (LiftAnimation)
        LiftAnimation->CrossFade("GarageLiftDown", 0.1f);
}

void LiftStationSpot::CheckStatus()
{
    Progress::CanRepair.Set(1);
}

}
