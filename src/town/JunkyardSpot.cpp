#include "town/JunkyardSpot.h"

#include "engine/core/Members.h"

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
