#include "trading/SellerCarSpawn.h"

#include "engine/core/Members.h"

KIND(SellerCarSpawn, Component)
{
    FIELD(car_container);
    FIELD(CarSpawnLocation);
    FIELD(PickupSpawnPosition);
    FIELD(CarPickupSpot);
    FIELD(isJunkYard);
    FIELD(ShowAllCars);
}

void SellerCarSpawn::StartCarSpawn() {}
