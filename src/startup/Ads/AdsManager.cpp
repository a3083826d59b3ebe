#include "startup/Ads/AdsManager.h"

#include "engine/core/Dispatcher.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "packages/adverts/AdvertNetwork.h"
#include "packages/device/Device.h"
#include "startup/Ads/AppLovinMaxManager.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/FirebaseDispatch.h"

KIND(AdsManager, Component) {}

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
            self->InitByLanguage();
    });
}

void AdsManager::InitByLanguage()
{
    if (Device::Known().language == "ru")
        InitAppLovin();
    else
        InitAdsByBalancer();
}

void AdsManager::InitAdsByBalancer()
{
    if (FirebaseDispatch::Instance().GetAdmobBalancer() == 0) {
        InitAppLovin();
        return;
    }
    Telemetry::SetAdStack("admob");
    InitAdmob(true);
}

void AdsManager::InitAppLovin()
{
    Log::Detail("Adverts come from the mediation network");
    Telemetry::SetAdStack("max");
    appLovinMaxManager = Object().Add<AppLovinMaxManager>();
    appLovinMaxManager->InitMax([self = Ref(this)] {
        if (self)
            self->InitAdmob(false);
    });
}

void AdsManager::InitAdmob(bool preloadAds)
{
    Log::Detail("Adverts come from the primary network");
    GatherConsentAndInitAdmob(preloadAds);
}

void AdsManager::StartAdmob(Ref<AdsManager> manager, bool preloadAds)
{
    AdvertNetwork::Start([manager, preloadAds](const std::vector<AdvertNetwork::Adapter>& adapters) {
        Log::Detail("The primary network has started");
        for (const AdvertNetwork::Adapter& adapter : adapters)
            Log::Detail("Adapter: {} {}", adapter.name, adapter.isReady ? "is initialized." : "not ready.");
        if (!manager)
            return;
        if (preloadAds) {
            manager->admobReady = true;
            manager->StartRoutine(manager->PreloadAgainAndAgain());
        }
        AdvertNetwork::StartBoards([manager] {
            if (manager)
                manager->PreloadNativeAdRequest();
        });
    });
}

void AdsManager::OpenAdInspector()
{
    AdvertNetwork::OpenInspector([](const Service::Failure* failure) {
        if (failure)
            Log::Error("Error opening ad inspector");
    });
}

Routine AdsManager::PreloadAgainAndAgain()
{
    while (true) {
        PreloadAdRequests();
        co_await Wait::RealSeconds{SecondsBetweenPreloads};
    }
}

bool AdsManager::CanShowInterstitialAd() const
{
    return appLovinMaxManager ? appLovinMaxManager->CanShowInterstitialAd() : interstitialSlot.CanShow();
}

bool AdsManager::CanShowRewardAd() const
{
    return appLovinMaxManager ? appLovinMaxManager->CanShowRewardedAd() : rewardedSlot.CanShow();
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
    if (adsSettings->UseAppOpenAds())
        RequestAndLoadAppOpenAd(AdFloorType::automatic);
}
