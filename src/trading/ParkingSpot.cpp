#include "trading/ParkingSpot.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(ParkingSpot, Component)
{
    FIELD(ParkingId);
    FIELD(levelToUnlock);
    FIELD(lockedStuff);
    FIELD(lockedTxt);
    FIELD(levelToUnlockTxt);
}
