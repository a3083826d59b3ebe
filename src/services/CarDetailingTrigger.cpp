#include "services/CarDetailingTrigger.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarDetailingTrigger, Component)
{
    FIELD(CarPlaceSpot);
    FIELD(CarExitSpot);
    FIELD(CarDetailer);
}
