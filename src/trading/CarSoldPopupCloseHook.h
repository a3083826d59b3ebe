// Tells the talk with a buyer that the player has closed the popup about the sale.
#pragma once

#include "engine/core/Component.h"

class BuyerPanelStatsChat;

class CarSoldPopupCloseHook final : public Component {
    MEMBERS_BY_NAME

public:
    static void Attach(SceneObject* popup, BuyerPanelStatsChat& owner);

protected:
    void OnDisabled() override;

private:
    Ref<BuyerPanelStatsChat> owner;
};
