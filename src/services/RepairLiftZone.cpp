#include "services/RepairLiftZone.h"

#include "engine/core/Members.h"
#include "services/LiftStationSpot.h"

KIND(Hearthforge::RepairLiftZone, Component)
{
    FIELD(lift);
}
