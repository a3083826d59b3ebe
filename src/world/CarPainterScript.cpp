/*
 * Lets the painter answer whoever uses him and, if a fit car stands in the paint bay, starts the
 * painting. He turns and speaks in any case; the car is looked at only afterwards.
 */
#include "world/CarPainterScript.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "player/ItemScript.h"
#include "player/ItemUse.h"
#include "services/CarPaintTrigger.h"
#include "state/CarCustomization.h"
#include "state/CarInfoRandomizer.h"
#include "state/ServicePrices.h"

KIND(Hearthforge::CarPainterScript, Hearthforge::TalkingCharacter) {}

namespace Hearthforge {

static const ItemUse painters(ItemType::CarPaint,
                              [](ItemScript& item) { item.Get<CarPainterScript>()->Talk(); });

void CarPainterScript::Talk()
{
    StartRotation();
    Speak();
    CarPaintTrigger* bay = CarPaintTrigger::instance.Get();
    const CarInfoRandomizer* car = bay ? ServicePrices::Info(bay->currentCar.Get()) : nullptr;
    if (!car)
        return;
    if (car->isUnderPaint)
        return Refuse(Texts::GetOrTerm("carUnderPaint"));
    // Unlike a car already under paint, one without customization gets no refusal.
    if (!car->Get<CarCustomization>())
        return;
    GameCanvas::Instance->Blink();
    bay->StartPainting();
}

}
