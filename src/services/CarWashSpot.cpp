#include "services/CarWashSpot.h"

#include "engine/core/Members.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "services/WashingPump.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "world/OutlineEffectBuyer.h"

KIND(Hearthforge::CarWashSpot, Hearthforge::ServiceBay)
{
    FIELD(TonomatCarWash);
    FIELD(FurtunSpalat);
}

namespace Hearthforge {

Ref<CarWashSpot> CarWashSpot::instance;

SceneObject* CarWashSpot::PaidAt(std::string_view deed) const
{
    return deed == Deeds::Wash && currentCar && currentCar->Get<CarInfoRandomizer>()->IsDirty()
               ? TonomatCarWash.Get()
               : nullptr;
}

void CarWashSpot::OnCarCame(CarInfoRandomizer& car)
{
    if (car.isInCar)
        GameCanvas::Instance->Show_Warning_Not("You can exit the car and start washing your car!", true);
    ShowNextStep();
}

void CarWashSpot::ShowNextStep()
{
    const CarInfoRandomizer* car = ServicePrices::Info(currentCar.Get());
    const bool hasTicket = car && car->hasPaidForCarCleaning;
    OutlineEffectBuyer::Show(TonomatCarWash, car && !hasTicket);
    OutlineEffectBuyer::Show(FurtunSpalat, hasTicket && car->IsDirty() && !WashingPump::Held);
}

}
