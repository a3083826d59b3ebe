#include "trading/CarSoldPopupCloseHook.h"

#include "engine/core/Members.h"
#include "trading/BuyerPanelStatsChat.h"

KIND(CarSoldPopupCloseHook, Component) {}

void CarSoldPopupCloseHook::Attach(SceneObject* popup, BuyerPanelStatsChat& owner)
{
    if (popup)
        popup->GetOrAdd<CarSoldPopupCloseHook>()->owner = &owner;
}

void CarSoldPopupCloseHook::OnDisabled()
{
    if (owner && !Object().EndsWithScene())
        owner->OnCarSoldPopupClosed();
}
