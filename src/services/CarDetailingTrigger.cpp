#include "services/CarDetailingTrigger.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarDetailingTrigger, Hearthforge::ServiceBay)
{
    FIELD(CarPlaceSpot);
    FIELD(CarExitSpot);
    FIELD(CarDetailer);
}

Ref<Hearthforge::CarDetailingTrigger> Hearthforge::CarDetailingTrigger::instance;
