// Tells the purchase that its popup has been closed: then the seller hands over the key.
#pragma once

#include "engine/core/Component.h"

class PanelStatsChat;

class CarPurchasedPopupCloseHook final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<PanelStatsChat> owner;

    static void Attach(SceneObject* popup, PanelStatsChat& owner);

protected:
    void OnAppQuitting() override { quitting = true; }
    void OnDisabled() override;

private:
    static bool quitting;
};
