#include "trading/BuyerPanelStatsChat.h"

#include "engine/core/Members.h"
#include "state/OwnedCars.h"
#include "trading/BuyerChatControl.h"

KIND(BuyerPanelStatsChat, Component)
{
    FIELD(currentBuyer);
    FIELD(Chat);
    FIELD(BargainPopup);
    FIELD(BargainSlider);
    OPERATION(SetFromPercent);
    OPERATION(SaveBargainPrice);
    OPERATION(IncreaseSellPriceRewarded);
    OPERATION(SellCar);
}

bool BuyerPanelStatsChat::IsV2Car() const
{
    return false;
}

BuyerChatControl* BuyerPanelStatsChat::BuyerChat() const
{
    return Chat ? Chat->Get<BuyerChatControl>() : nullptr;
}

void BuyerPanelStatsChat::ShowStats() {}

void BuyerPanelStatsChat::OpenBargain() {}

void BuyerPanelStatsChat::SetFromPercent(int32_t /*pct*/) {}

void BuyerPanelStatsChat::SaveBargainPrice() {}

void BuyerPanelStatsChat::IncreaseSellPriceRewarded() {}

void BuyerPanelStatsChat::SellCar() {}

void BuyerPanelStatsChat::OnCarSoldPopupClosed() {}

void BuyerPanelStatsChat::RemoveCarFromGarage(std::string_view carToken)
{
    OwnedCars::Unlist(carToken);
}
