#include "town/BusStop.h"

#include "engine/core/Members.h"

KIND(BusStop, Component)
{
    FIELD(LookAtTarget);
}
