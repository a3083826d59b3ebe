#include "services/CarDetailingTrigger.h"

#include "engine/core/Members.h"
#include "state/cars/CarInfoRandomizer.h"

KIND(Hearthforge::CarDetailingTrigger, Hearthforge::ServiceBay)
{
    FIELD(CarPlaceSpot);
    FIELD(CarExitSpot);
    FIELD(CarDetailer);
}

Ref<Hearthforge::CarDetailingTrigger> Hearthforge::CarDetailingTrigger::instance;

const char* Hearthforge::CarDetailingTrigger::WhyItStays(const CarInfoRandomizer& car) const
{
    return car.isUnderDetailing ? "carUnderDetailing" : nullptr;
}
