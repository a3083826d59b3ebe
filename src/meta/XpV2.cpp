#include "meta/XpV2.h"

#include "meta/XpGainFxV2.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"

using Hearthforge::AdvancedGameManager;

static bool isGranting = false;

void XpV2::Grant(int32_t xp)
{
    if (xp <= 0 || !EconomyService::IsV2() || !AdvancedGameManager::Instance)
        return;
    struct Flag {
        Flag() { isGranting = true; }
        ~Flag() { isGranting = false; }
    } flag;
    XpGainFxV2::Play(xp, QorPlayerPref::Experience.Get()); // first: the wallet shows itself anew at once
    AdvancedGameManager::Instance->Get(CollactableType::Experience, xp);
}

bool XpV2::Granting()
{
    return isGranting;
}
