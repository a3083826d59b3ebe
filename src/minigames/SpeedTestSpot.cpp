#include "minigames/SpeedTestSpot.h"

#include "engine/core/Members.h"

KIND(SpeedTestSpot, Component)
{
    FIELD(SpeedTestSpawnSpot);
}
