#include "services/AutomaticCarWashScript.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/AutomaticCarWashTrigger.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::AutomaticCarWashScript, Hearthforge::TalkingCharacter) {}

namespace Hearthforge {

static const ItemUse attendants(ItemType::AutomaticWasher,
                                [](ItemScript& item) { item.Get<AutomaticCarWashScript>()->Talk(); });

void AutomaticCarWashScript::Talk()
{
    StartRotation();
    Speak();
    const AutomaticCarWashTrigger* bay = AutomaticCarWashTrigger::instance.Get();
    const CarInfoRandomizer* car = bay ? ServicePrices::Info(bay->currentCar.Get()) : nullptr;
    if (!car)
        Refuse("Please place the car on the washing spot");
    else if (car->isUnderAutomaticWash)
        Refuse("carAutomaticWash");
    else if (car->dirty <= 0)
        Refuse("carAlreadyClean");
    else if (car->Get<CarCustomization>())
        GameCanvas::Instance->showPanelAutomaticCarWash();
}

}
