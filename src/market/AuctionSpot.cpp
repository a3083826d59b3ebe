#include "market/AuctionSpot.h"

#include "engine/core/Members.h"
#include "market/AuctionSystem.h"

KIND(AuctionSpot, Component)
{
    FIELD(UnlockLevel);
    FIELD(GarageDoor);
    FIELD(AuctionSystemObj);
}

Ref<AuctionSpot> AuctionSpot::instance;

void AuctionSpot::CheckStatus() {}
