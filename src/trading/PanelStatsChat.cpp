#include "trading/PanelStatsChat.h"

#include "engine/core/Members.h"
#include "state/CarCustomization.h"
#include "state/CarInfoRandomizer.h"

KIND(PanelStatsChat, Component)
{
    OPERATION(ShowStats);
    OPERATION(OpenBargain);
    OPERATION(BargainPopupHide);
    OPERATION(SetFromPercent);
    OPERATION(SaveBargainPrice);
    OPERATION(CheckEnoughGemsForProposePrice);
    OPERATION(ProposePriceRewarded);
    OPERATION(ReduceBuyPriceRewarded);
    OPERATION(BuyCar);
}

void PanelStatsChat::ShowStats() {}

void PanelStatsChat::HideChatAndInspect() {}

void PanelStatsChat::ShowCarValueGain() {}

void PanelStatsChat::OpenBargain() {}

void PanelStatsChat::BargainPopupHide() {}

void PanelStatsChat::OnSliderChanged(float) {}

void PanelStatsChat::SetFromPercent(int32_t) {}

void PanelStatsChat::SaveBargainPrice() {}

void PanelStatsChat::CheckEnoughGemsForProposePrice() {}

void PanelStatsChat::ProposePriceRewarded() {}

void PanelStatsChat::ReduceBuyPriceRewarded() {}

void PanelStatsChat::SetDiscountV2(bool) {}

void PanelStatsChat::OnPanelClosedV2() {}

void PanelStatsChat::BuyCar() {}

void PanelStatsChat::OnCarPurchasedPopupClosed() {}
