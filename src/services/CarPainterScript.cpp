/*
 * Lets the player ask the painter for new paint, which he refuses while a job is under way.
 * Otherwise Talk hands over to the bay's StartPainting, which opens the page. The bay must have
 * been created before anyone talks to him.
 */
#include "services/CarPainterScript.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/CarPaintTrigger.h"
#include "services/TimedJob.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::CarPainterScript, Hearthforge::TalkingCharacter) {}

namespace Hearthforge {

static const ItemUse painters(ItemType::CarPaint,
                              [](ItemScript& item) { item.Get<CarPainterScript>()->Talk(); });

void CarPainterScript::Talk()
{
    CarPaintTrigger& bay = *CarPaintTrigger::instance;
    const CarInfoRandomizer* car = ServicePrices::Info(bay.currentCar.Get());
    const bool isAtWork = bay.Job()->IsUnderWay();
    if (!isAtWork)
        StartRotation();
    Speak();
    if (isAtWork)
        return Refuse("carUnderPaint");
    // Without a car there is no blink, but StartPainting is still called, since it gives the
    // warning about the empty spot.
    if (car)
        GameCanvas::Instance->Blink();
    bay.StartPainting();
}

}
