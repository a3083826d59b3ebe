#include "startup/Ads/AdsManager.h"

#include "engine/core/Dispatcher.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "packages/adverts/AdvertNetwork.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"

KIND(AdsManager, Component)
{
    OPERATION(PreloadAdRequests);
}

static constexpr float SecondsBetweenPreloads = 60;

Ref<AdsManager> AdsManager::instance;

AdsManager& AdsManager::Instance()
{
    if (!instance)
        instance = Find::First<AdsManager>(true);
    if (!instance)
        instance = SceneObject::Create("AdsManager")->Add<AdsManager>();
    return *instance;
}

void AdsManager::OnCreated()
{
    if (instance && instance != this) {
        Destroy();
        return;
    }
    instance = this;
    Object().KeepAcrossScenes();
    adsSettings = QorAdsSettingsSO::Load();
}

void AdsManager::InitAds()
{
    Dispatcher::RunOnMainThread([self = Ref(this)] {
        if (!self)
            return;
        if (self->consent->finishedInitReported)
            self->consent->OnFinishedInit.Invoke();
        else if (!std::exchange(self->initRequested, true))
            self->InitAdsByBalancer();
    });
}

void AdsManager::InitAdsByBalancer()
{
    Telemetry::SetAdStack("admob");
    InitAdmob(true);
}

void AdsManager::InitAdmob(bool preloadAds)
{
    Log::Info("Adverts come from the primary network");
    GatherConsentAndInitAdmob(preloadAds);
}

void AdsManager::StartAdmob(Ref<AdsManager> manager, bool preloadAds)
{
    AdvertNetwork::Start([manager, preloadAds](const std::vector<AdvertNetwork::Adapter>& adapters) {
        Log::Info("The primary network has started");
        for (const AdvertNetwork::Adapter& adapter : adapters)
            Log::Info("Adapter: {} {}", adapter.name, adapter.isReady ? "is initialized." : "not ready.");
        if (!manager || !preloadAds)
            return;
        manager->admobReady = true;
        manager->CallRepeatedly(&AdsManager::PreloadAdRequests, 0, SecondsBetweenPreloads);
    });
}

void AdsManager::PreloadAdRequests()
{
    if (adsSettings->UseInterstitialsAds() && !CanShowInterstitialAd())
        QorSegmentation::ApplyIfNeeded(QorSegmentation::SgmAction::CanRequestIntrusiveAd, {},
                                       [this](bool isWanted) {
                                           if (isWanted)
                                               RequestInterstitialAd();
                                       });
    if (adsSettings->UseRewardedAds() && !CanShowRewardAd())
        RequestRewardedAd();
}
