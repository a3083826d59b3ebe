// The talk with somebody who sells a car, and the car's figures beside it.
#pragma once

#include "engine/core/Component.h"

class PanelStatsChat final : public Component {
    MEMBERS_BY_NAME

public:
    void ShowStats();
    void ShowDetailsOnly(); // of a car that isn't being bought
    void OpenBargain();
    void OnPanelClosedV2();
    void OnCarPurchasedPopupClosed();
};
