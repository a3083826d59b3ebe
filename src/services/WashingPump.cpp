#include "services/WashingPump.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/CarWashSpot.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::WashingPump, Hearthforge::WashingTool)
{
    FIELD(ParticleObject);
}

namespace Hearthforge {

static constexpr float Reach = 7;                                                        // metres
static const Pose InHand{.position{0, -0.3f, 0.4f}, .rotation{0, 0, -0.7682f, 0.6402f}}; // from the eyes

static const ItemUse lances(ItemType::PressureWasher, [](ItemScript& item) {
    item.Get<WashingPump>()->Interact();
    item.eventToInvokeWhenInteract.Raise();
});

Ref<WashingPump> WashingPump::Held;

void WashingPump::OnStarted()
{
    NotePlace(Object());
    for (BoxCollider* box : Object().GetAllBelow<BoxCollider>(true))
        if (box->isTrigger)
            sprayZone = box;
    Spray(false);
}

void WashingPump::Spray(bool isOn)
{
    if (sprayZone)
        sprayZone->SetEnabled(isOn);
    if (ParticleObject)
        ParticleObject->SetActive(isOn);
}

void WashingPump::Interact()
{
    if (isHolding)
        return ResetToInitialPosition();
    if (!Take(Object(), InHand))
        return;
    Held = this;
    Spray(true);
    CarWashSpot::instance->ShowNextStep();
}

void WashingPump::ResetToInitialPosition()
{
    Held = {};
    Spray(false);
    HangUp(Object());
    CarWashSpot::instance->ShowNextStep();
}

bool WashingPump::IsFor(const CarInfoRandomizer& car) const
{
    return isHolding && car.hasPaidForCarCleaning && WashingTool::IsFor(car);
}

void WashingPump::OnDone(CarInfoRandomizer& car)
{
    WashingTool::OnDone(car);
    ResetToInitialPosition();
}

void WashingPump::OnFrame()
{
    WashingTool::OnFrame();
    if (isHolding && IsOutOfReach(Object(), Reach))
        ResetToInitialPosition();
}

// With the player who holds it, as when he gets into a car.
void WashingPump::OnDisabled()
{
    WashingTool::OnDisabled();
    if (isHolding)
        CallLater(&WashingPump::ResetToInitialPosition, 0);
}

}
