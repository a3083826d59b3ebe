/*
 * Lets the player talk to a mechanic, whose answer depends on his own work and on the car on his
 * lift. Talk either says one of his lines, refuses, or opens the repair panel through
 * AskForRepair, which puts a greeting of his into it. TellThatItIsDone is separate and speaks only
 * if the player is close.
 */
#include "services/CarMechanicScript.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/LiftStationSpot.h"
#include "services/MechanicController.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::CarMechanicScript, Hearthforge::TalkingCharacter)
{
    FIELD(hello);
    FIELD(atWork);
    FIELD(done);
    FIELD(nothingToDo);
}

namespace Hearthforge {

static const ItemUse mechanics(ItemType::CarRepair,
                               [](ItemScript& item) { item.Get<CarMechanicScript>()->Talk(); });

void CarMechanicScript::Talk()
{
    const MechanicController* work = Get<MechanicController>();
    // Returns before StartRotation and before the shared lift is changed, so talking to a busy
    // mechanic leaves both alone.
    if (work && work->HeldCar())
        return Say(atWork);
    StartRotation();
    Speak();
    LiftStationSpot* lift = LiftStationSpot::ForMechanic(&Object());
    // Set even when he has no lift, and then null, so that no other mechanic's lift remains
    // selected.
    LiftStationSpot::instance = lift;
    const SceneObject* car = lift ? lift->currentCar.Get() : nullptr;
    // Damage is asked about before fullydamagerepair, so a repaired car that needs repair again
    // gets the panel, not the refusal.
    if (!car || ServicePrices::NeedsRepair(car))
        AskForRepair();
    else if (ServicePrices::Info(car)->fullydamagerepair)
        Refuse("You Already Repaired this Car!");
    else
        Say(nothingToDo);
}

void CarMechanicScript::AskForRepair()
{
    GameCanvas& hud = *GameCanvas::Instance;
    hud.showPanelCarRepair();
    const SceneObject* text =
        hud.CarRepairPopup ? hud.CarRepairPopup->FindPath("Plate/Well/Text").Get() : nullptr;
    if (Label* label = text ? text->Get<Label>().Get() : nullptr; label && !hello.empty())
        label->SetText(Texts::GetOrTerm(OneOf(hello)));
}

void CarMechanicScript::TellThatItIsDone()
{
    constexpr float Earshot = 6; // metres
    const HeroPlayerScript* player = HeroPlayerScript::Instance.Get();
    if (player && player->Object().IsActive() &&
        glm::distance(player->Object().Position(), Object().Position()) < Earshot)
        Say(done);
}

}
