/*
 * Answers the player who talks to the detailer, according to the car in her bay. The ItemUse for
 * CarDetail calls Talk, which finds that car through CarDetailingTrigger::instance and reads its
 * record. She refuses if there is no car, if its work is under way or if it is polished already;
 * otherwise the detailing panel opens.
 */
#include "services/CarDetailerScript.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/FPSHandRotator.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/CarDetailingTrigger.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::CarDetailerScript, Hearthforge::TalkingCharacter) {}

namespace Hearthforge {

static const ItemUse detailers(ItemType::CarDetail,
                               [](ItemScript& item) { item.Get<CarDetailerScript>()->Talk(); });

void CarDetailerScript::Talk()
{
    StartRotation();
    Speak();
    const CarDetailingTrigger* spot = CarDetailingTrigger::instance.Get();
    const CarInfoRandomizer* car = spot ? ServicePrices::Info(spot->currentCar.Get()) : nullptr;
    // A bay that does not exist yet is answered like an empty one.
    if (!car)
        Refuse("Please place the car on the green spot!");
    else if (car->isUnderDetailing) {
        Refuse("carUnderDetailing");
        FPSHandRotator::Instance->Switch_Hand(Hand_Type::Polisher); // he may have put it away
    } else if (car->fullcarpolish)
        Refuse("Car already polished!");
    else if (car->Get<CarCustomization>())
        GameCanvas::Instance->showPanelCarDetailing();
}

}
