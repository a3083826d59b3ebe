#include "trading/SellerCarSpawn.h"

#include "engine/core/Members.h"

KIND(SellerCarSpawn, Component)
{
    FIELD(CarSpawnLocation);
    FIELD(PickupSpawnPosition);
    FIELD(CarPickupSpot);
    FIELD(isJunkYard);
    FIELD(ShowAllCars);
}
