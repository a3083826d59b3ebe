#include "services/CarWashSpot.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarWashSpot, Component)
{
    FIELD(TonomatCarWash);
    FIELD(FurtunSpalat);
}
