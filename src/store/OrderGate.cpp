#include "store/OrderGate.h"

#include "engine/core/Members.h"
#include "packages/store/StoreService.h"
#include "ui/loading/DPLoadScreen.h"

KIND(OrderGate, Component) {}

void OrderGate::OnFrame()
{
    if (wasShown == DPLoadScreen::IsShown())
        return;
    wasShown = !wasShown;
    if (wasShown)
        StoreService::Close();
    else
        StoreService::Open();
}
