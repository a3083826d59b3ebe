#include "trading/CarPurchasedPopupCloseHook.h"

#include "engine/core/Members.h"
#include "trading/PanelStatsChat.h"

KIND(CarPurchasedPopupCloseHook, Component) {}

bool CarPurchasedPopupCloseHook::quitting = false;

void CarPurchasedPopupCloseHook::Attach(SceneObject* popup, PanelStatsChat& owner)
{
    if (popup)
        popup->GetOrAdd<CarPurchasedPopupCloseHook>()->owner = &owner;
}

void CarPurchasedPopupCloseHook::OnDisabled()
{
    if (!quitting && owner && !Object().EndsWithScene())
        owner->OnCarPurchasedPopupClosed();
}
