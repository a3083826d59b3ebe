#include "services/RepairLiftZone.h"

#include "engine/core/Members.h"
#include "services/LiftStationSpot.h"

KIND(Hearthforge::RepairLiftZone, Hearthforge::JobZone)
{
    FIELD(lift);
}

Hearthforge::ServiceBay* Hearthforge::RepairLiftZone::Bay() const
{
    return lift.Get();
}
