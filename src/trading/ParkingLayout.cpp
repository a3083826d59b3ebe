#include "trading/ParkingLayout.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"

KIND(ParkingLayout, Component)
{
    FIELD(anchors);
    FIELD(dealershipArea);
    FIELD(overflowPoint);
    FIELD(playerSpawnPoint);
}
