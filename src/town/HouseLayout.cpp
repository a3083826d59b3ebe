#include "town/HouseLayout.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"

KIND(HouseLayout, Component)
{
    FIELD(houseArea);
    FIELD(playerSpawnPoint);
    FIELD(parkingPoints);
    FIELD(overflowPoint);
}
