#include "trading/BuyerPanelStatsChat.h"

#include "engine/core/Members.h"
#include "state/OwnedCars.h"

KIND(BuyerPanelStatsChat, Component) {}

void BuyerPanelStatsChat::RemoveCarFromGarage(std::string_view carToken)
{
    OwnedCars::Unlist(carToken);
}
