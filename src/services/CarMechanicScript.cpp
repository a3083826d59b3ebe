#include "services/CarMechanicScript.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/LiftStationSpot.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::CarMechanicScript, Hearthforge::TalkingCharacter) {}

namespace Hearthforge {

static const ItemUse mechanics(ItemType::CarRepair,
                               [](ItemScript& item) { item.Get<CarMechanicScript>()->Talk(); });

void CarMechanicScript::Talk()
{
    StartRotation();
    Speak();
    LiftStationSpot* lift = LiftStationSpot::ForMechanic(&Object());
    LiftStationSpot::instance = lift;
    const CarInfoRandomizer* car = lift ? ServicePrices::Info(lift->currentCar.Get()) : nullptr;
    if (car && car->fullydamagerepair)
        Refuse("You Already Repaired this Car!");
    else
        GameCanvas::Instance->showPanelCarRepair();
}

}
