#include "services/GarageSpot.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(Hearthforge::GarageSpot, Component)
{
    FIELD(UnlockLevel);
    FIELD(LockedCanvas);
    FIELD(GarageDoor);
    FIELD(levelToUnlockTxt);
    FIELD(CarGarageSpot);
    FIELD(CarExitSpot);
    FIELD(GarageOccupiedSpot);
}
