#include "startup/QorInit.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Ads/QorSegmentation.h"
#include "state/EconomyService.h"
#include "ui/DPLoadScreen.h"

KIND(QorInit, Component) {}

void QorInit::OnStarted()
{
    AdsManager::Instance().InitAds();
    QorSegmentation::Init();
    Clock::SetScale(1);
    EconomyService::Resolve(Prefs::GetInt("FirstStart", 1) == 1);
    DPLoadScreen::Instance().LoadLevel("Gameplay", false, "LoadScreen");
}
