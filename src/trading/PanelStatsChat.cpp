#include "trading/PanelStatsChat.h"

#include "engine/core/Members.h"

KIND(PanelStatsChat, Component) {}

void PanelStatsChat::ShowStats() {}

void PanelStatsChat::ShowDetailsOnly() {}

void PanelStatsChat::OpenBargain() {}

void PanelStatsChat::OnPanelClosedV2() {}

void PanelStatsChat::OnCarPurchasedPopupClosed() {}
