#include "services/CarWashSpot.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarWashSpot, Hearthforge::ServiceBay)
{
    FIELD(TonomatCarWash);
    FIELD(FurtunSpalat);
}

Ref<Hearthforge::CarWashSpot> Hearthforge::CarWashSpot::instance;
