#include "services/WashingPump.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/CarWashSpot.h"
#include "services/WaterJet.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::WashingPump, Hearthforge::WashingTool)
{
    FIELD(hand);
}

namespace Hearthforge {

static constexpr float Reach = 9;                                                        // metres
static const Pose InHand{.position{0, -0.3f, 0.4f}, .rotation{0, 0, -0.7682f, 0.6402f}}; // from the eyes

static const ItemUse lances(ItemType::PressureWasher, [](ItemScript& item) {
    item.Get<WashingPump>()->Interact();
    item.eventToInvokeWhenInteract.Raise();
});

Ref<WashingPump> WashingPump::Held;

void WashingPump::OnStarted()
{
    NotePlace(Object());
    ParticleObject->Object().SetActive(false);
}

void WashingPump::Interact()
{
    if (WasTakenWithin(ToBeSure))
        return;
    if (isHolding)
        return ResetToInitialPosition();
    if (!Take(Object(), InHand))
        return;
    Held = this;
    ParticleObject->Object().SetActive(true);
    GameCanvas::Instance->Show_Warning_Not("Use it again to hang it up.", true);
    CarWashSpot::instance->ShowNextStep();
}

void WashingPump::ResetToInitialPosition()
{
    Held = {};
    ParticleObject->Object().SetActive(false);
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
