#include "services/CarMechanicScript.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/LiftStationSpot.h"
#include "state/ServicePrices.h"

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
    const SceneObject* car = lift ? lift->currentCar.Get() : nullptr;
    if (car && !ServicePrices::NeedsRepair(car))
        Refuse("You Already Repaired this Car!");
    else
        GameCanvas::Instance->showPanelCarRepair();
}

}
