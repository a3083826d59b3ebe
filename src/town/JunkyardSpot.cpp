#include "town/JunkyardSpot.h"

#include "engine/core/Members.h"
#include "trading/ShowroomParkingSpots.h"

KIND(Hearthforge::JunkyardSpot, Component)
{
    FIELD(UnlockLevel);
    FIELD(EntryObject);
    FIELD(Sellers);
    FIELD(JunkYardOwner);
    FIELD(TowingTruck);
}

Ref<Hearthforge::JunkyardSpot> Hearthforge::JunkyardSpot::instance;

void Hearthforge::JunkyardSpot::CheckStatus() {}

void Hearthforge::JunkyardSpot::OnStarted()
{
    if (TowingTruck)
        truckPlace = {TowingTruck->Position(), TowingTruck->Rotation()};
}

void Hearthforge::JunkyardSpot::BringTruckBack()
{
    ShowroomParkingSpots::instance->MoveCarTo(*TowingTruck, truckPlace.position, truckPlace.rotation);
}
