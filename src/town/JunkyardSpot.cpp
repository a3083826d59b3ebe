#include "town/JunkyardSpot.h"

#include "engine/core/Members.h"

KIND(Hearthforge::JunkyardSpot, Component)
{
    FIELD(TowingTruck);
    FIELD(JunkYardOwner);
}

Ref<Hearthforge::JunkyardSpot> Hearthforge::JunkyardSpot::instance;

void Hearthforge::JunkyardSpot::CheckStatus() {}
