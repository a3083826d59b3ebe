#include "services/CarPainterScript.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "services/CarPaintTrigger.h"
#include "state/ServicePrices.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"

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
    if (!car->Get<CarCustomization>())
        return;
    GameCanvas::Instance->Blink();
    bay->StartPainting();
}

}
