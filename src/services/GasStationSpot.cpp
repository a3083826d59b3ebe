#include "services/GasStationSpot.h"

#include "engine/core/Members.h"
#include "state/cars/CarInfoRandomizer.h"
#include "world/OutlineEffectBuyer.h"

KIND(Hearthforge::GasStationSpot, Hearthforge::ServiceBay)
{
    FIELD(GasStationTutorial);
    FIELD(GasPump);
    FIELD(GasStationLady);
    FIELD(CarSpot);
    FIELD(CharacterExitSpot);
}

Ref<Hearthforge::GasStationSpot> Hearthforge::GasStationSpot::instance;

const char* Hearthforge::GasStationSpot::WhyItStays(const CarInfoRandomizer& car) const
{
    return car.isRefuelling                                ? "carRefuelling"
           : car.refuellingComplete && !car.hasPaidForFuel ? "fuel2"
                                                           : nullptr;
}

void Hearthforge::GasStationSpot::ShowPaymentHint(bool show)
{
    if (GasStationTutorial)
        GasStationTutorial->SetActive(show);
    OutlineEffectBuyer::Show(GasStationLady, show);
}
