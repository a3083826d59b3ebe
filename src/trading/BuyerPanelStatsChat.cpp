#include "trading/BuyerPanelStatsChat.h"

#include "engine/core/Members.h"
#include "state/OwnedCars.h"

KIND(BuyerPanelStatsChat, Component)
{
    FIELD(currentBuyer);
}

void BuyerPanelStatsChat::OpenBargain() {}

void BuyerPanelStatsChat::RemoveCarFromGarage(std::string_view carToken)
{
    OwnedCars::Unlist(carToken);
}
