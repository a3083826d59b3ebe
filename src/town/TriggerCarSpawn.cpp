#include "town/TriggerCarSpawn.h"

#include "engine/core/Members.h"
#include "trading/SellerCarSpawn.h"

KIND(TriggerCarSpawn, Component)
{
    FIELD(characters);
    FIELD(spawnDelayPerCar);
    FIELD(exitDelay);
    FIELD(spawnDistance);
    FIELD(despawnDistance);
    FIELD(hiddenDistance);
    FIELD(TeleportCharacterPos);
}
