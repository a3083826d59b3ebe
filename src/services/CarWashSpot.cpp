#include "services/CarWashSpot.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarWashSpot, Component)
{
    FIELD(currentCar);
    FIELD(TonomatCarWash);
    FIELD(FurtunSpalat);
}

Ref<Hearthforge::CarWashSpot> Hearthforge::CarWashSpot::instance;
