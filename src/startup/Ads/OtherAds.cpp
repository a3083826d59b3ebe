// Adverts that don't come between the player and the game: the banner, the one at opening, and those in town.
#include "engine/core/Dispatcher.h"
#include "engine/core/Log.h"
#include "packages/adverts/AdvertBanner.h"
#include "packages/adverts/AdvertNetwork.h"
#include "packages/adverts/ImmersiveAdvert.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Ads/AppLovinMaxManager.h"
#include "startup/Ads/QorSegmentation.h"

#include <algorithm>
#include <utility>

// --- the banner --------------------------------------------------------------------------------------------

void AdsManager::RequestAndShowBannerAd(std::function<void(bool)> action)
{
    if (appLovinMaxManager) {
        appLovinMaxManager->RequestAndShowBannerAd({});
        return;
    }
    onBannerAnswered = std::move(action);
    // A copy that is used up from the front, so each call starts again with all the floors.
    bannerFloors = adsSettings->GetAvailableFloors(Network::googleAdMob);
    RequestAndShowBannerAdUntilFound();
}

// Tries the first floor left. A failure comes back through OnBannerAnswered, which removes that
// floor and calls this again; of two floors that both fail, the second leaves the list empty and
// the caller is told false.
void AdsManager::RequestAndShowBannerAdUntilFound()
{
    if (bannerFloors.empty()) {
        if (onBannerAnswered)
            onBannerAnswered(false);
        return;
    }
    const std::string unit =
        adsSettings->GetBannerAdUnitId(bannerFloors.front().floorType, Network::googleAdMob);
    // The previous banner goes before the next is created, so this manager holds one view at most.
    // That also clears the mark of a banner being shown until the new one has loaded.
    DestroyBannerTop();
    bannerView =
        &AdvertBanner::Create("adverts.load", unit, [self = Ref(this)](const Service::Failure* failure) {
            // Only the outcome is kept, since the failure is a pointer that may not be valid by
            // the time the main thread runs this.
            Dispatcher::RunOnMainThread([self, isLoaded = !failure] {
                if (self)
                    self->OnBannerAnswered(isLoaded);
            });
        });
}

void AdsManager::OnBannerAnswered(bool isLoaded)
{
    // ShowAppOpenAd reads this flag, so a loaded banner holds back the advert at opening.
    isBannerShowing = isLoaded;
    if (!isLoaded) {
        bannerFloors.erase(bannerFloors.begin());
        RequestAndShowBannerAdUntilFound();
    } else if (onBannerAnswered) {
        onBannerAnswered(true);
    }
}

void AdsManager::DestroyBannerTop()
{
    isBannerShowing = false;
    if (appLovinMaxManager)
        appLovinMaxManager->DestroyBannerAd();
    else if (const Ref<AdvertBanner> banner = std::exchange(bannerView, {}))
        banner->Object().Destroy();
}

// --- when the game is opened again -------------------------------------------------------------------------

void AdsManager::RequestAndLoadAppOpenAd(QorAdsSettingsSO::FloorType floor)
{
    // One floor is asked for, with no descent to others. A failure is only logged: it plans no
    // retry and leaves an advert loaded earlier in place.
    const std::string unit = adsSettings->GetAppOpenAdUnitId(floor, Network::googleAdMob);
    AdvertNetwork::Load(AdvertFormat::AppOpen, unit,
                        [self = Ref(this)](std::shared_ptr<Advert> ad, const Service::Failure* failure) {
                            if (!ad || failure) {
                                Log::Error("app open ad failed to load an ad with error : {}",
                                           failure ? failure->message : "");
                                return;
                            }
                            Log::Detail("App Open ad loaded. Please background the app and return.");
                            if (self)
                                self->appOpenAd = std::move(ad);
                        });
}

void AdsManager::ShowAppOpenAdIfAvailable()
{
    StartRoutine(ShowAppOpenAd());
}

void AdsManager::ShowAppOpenAdConditionally()
{
    Log::Detail("showingOpenAd");
    ShowAppOpenAdIfAvailable();
}

Routine AdsManager::ShowAppOpenAd()
{
    const auto text = [](bool isShowing) { return isShowing ? "True" : "False"; };
    // The flags are read only after this wait, so changes made to them in the meantime still
    // count.
    co_await Wait::PhysicsStep();
    Log::Detail("Native ad Showing is {}", text(isNativeShowing));
    // One advert of another kind on screen is enough to skip this one, and that includes the
    // banner. The loaded advert is kept for a later opening.
    if (isInterstialShowing || isBannerShowing || isNativeShowing || isRewardedShowing) {
        Log::Detail("Not showing App Open.{}{}{}{}", text(isInterstialShowing), text(isBannerShowing),
                    text(isNativeShowing), text(isRewardedShowing));
        co_return;
    }
    if (isShowingAppOpenAd || !appOpenAd || !appOpenAd->CanShow())
        co_return;
    // This copy keeps the advert alive until Show returns, even if one of its handlers empties the
    // member meanwhile.
    const std::shared_ptr<Advert> shown = appOpenAd;
    const std::weak_ptr<Advert> held = shown; // which would keep itself otherwise
    shown->onOpened = [self = Ref(this)] {
        Log::Detail("App Open ad opened.");
        self->isShowingAppOpenAd = true;
    };
    shown->onClosed = [self = Ref(this), held] {
        Log::Detail("App Open ad dismissed.");
        self->ReplaceAppOpenAd(held.lock());
    };
    shown->onFailed = [self = Ref(this), held](const Service::Failure& failure) {
        Log::Detail("App Open ad failed to present with error: {}", failure.message);
        self->ReplaceAppOpenAd(held.lock());
    };
    shown->Show();
}

// Closing and failing to show both end here. If advert A closes while B has already taken its
// place, the comparison fails and B stays. A new load is asked for in either case.
void AdsManager::ReplaceAppOpenAd(const std::shared_ptr<Advert>& shown)
{
    isShowingAppOpenAd = false;
    if (appOpenAd == shown) // another may have come meanwhile
        appOpenAd = nullptr;
    RequestAndLoadAppOpenAd(AdFloorType::automatic);
}

// --- in town -----------------------------------------------------------------------------------------------

void AdsManager::PreloadNativeAdRequest()
{
    // The floor may be null, or lack an ad unit, and then there is nothing to load.
    const QorAdsSettingsSO::Floor* floor = adsSettings->NativeAdsFloor();
    if (!adsSettings->UseNativeAds() || !floor || !floor->adUnit)
        return;
    QorSegmentation::ApplyIfNeeded(
        QorSegmentation::SgmAction::CanRequestIntrusiveAd, {}, [this, floor](bool isWanted) {
            if (!isWanted)
                return;
            for (const QorAdUnit::NativeAd& native : floor->adUnit->NativeAds) {
                const std::string unit = adsSettings->GetNativeAdUnitId(native.adPlacement, floor->floorType,
                                                                        Network::googleAdMob);
                // Entered before it is loaded, so GetImmersiveInGameAd can tell an advert that is
                // still on its way from a placement without one.
                adConfigs.push_back(
                    std::make_shared<ImmersiveAdConfig>(ImmersiveAdConfig{unit, native.adPlacement}));
            }
            // The loop runs over a copy because loading can lead to handlers that add to or erase
            // from the list, which would invalidate the iterators. The copied pointers still refer
            // to the same configs.
            for (const auto& config : std::vector(adConfigs))
                LoadAd(config);
        });
}

// All handlers share the one config: a load puts the advert into it, a failure retries with it,
// and an impression replaces it.
void AdsManager::LoadAd(const std::shared_ptr<ImmersiveAdConfig>& config)
{
    Log::Detail("Immersive in-game display ad loading for ad type : {}", NameOf(config->adPlacement));
    ImmersiveAdvert::Load(
        config->adUnitID,
        {.onLoaded =
             [self = Ref(this), config](Ref<ImmersiveAdvert> ad) {
                 if (self)
                     self->OnImmersiveLoaded(config, ad);
             },
         .onFailed =
             [self = Ref(this), config](const Service::Failure& failure) {
                 Log::Detail("Immersive in-game display ad failed to load: {}", failure.message);
                 if (self)
                     self->StartRoutine(self->RetryAdLoad(config));
             },
         .onPaid =
             [](const AdvertRevenue& revenue) {
                 Log::Detail("Immersive in-game ad paid {} {}.", revenue.micros, revenue.currency);
             },
         .onClicked = [] { Log::Detail("Immersive in-game ad clicked."); },
         .onImpression =
             [self = Ref(this), config] {
                 if (self)
                     self->OnImpression(config);
             }});
}

void AdsManager::OnImmersiveLoaded(const std::shared_ptr<ImmersiveAdConfig>& config, Ref<ImmersiveAdvert> ad)
{
    // The advert is kept across scenes because the config may hold it longer than the scene in
    // which it loaded.
    ad->Object().KeepAcrossScenes();
    config->ad = ad;
    // Placements are compared, not pointers. A config from the preload is in the list already,
    // while one made after an impression joins it here, and only if its placement has no entry.
    const bool isKnown = std::ranges::any_of(
        adConfigs, [&](const auto& each) { return each->adPlacement == config->adPlacement; });
    if (!isKnown)
        adConfigs.push_back(config);
}

// The config is taken by value because the routine goes on after its caller has returned, when a
// reference might be dangling.
Routine AdsManager::RetryAdLoad(std::shared_ptr<ImmersiveAdConfig> config)
{
    constexpr float DELAY_MULTIPLIER = 2;
    constexpr float MAX_DELAY = 150;
    const float delay = config->currentRetryDelay;
    Log::Error("Immersive in-game retry ad load in {} second{}", delay, delay > 1 ? "s." : ".");
    co_await Wait::Seconds{delay};
    // The delay doubles with each failure up to the limit: from 40 it goes to 80 and then to 150
    // rather than 160. It is stored in the config, so it lasts over its retries.
    config->currentRetryDelay = std::min(delay * DELAY_MULTIPLIER, MAX_DELAY);
    LoadAd(config);
}

void AdsManager::OnImpression(const std::shared_ptr<ImmersiveAdConfig>& config)
{
    Log::Detail("Immersive in-game ad impression fired for ad type : {}", NameOf(config->adPlacement));
    // An advert that has been seen is no longer offered. Its successor has the same unit and
    // placement but a fresh retry delay, and it enters the list once loaded; until then the
    // placement has no entry from it. The old config stays valid here, as the calling handler
    // holds its own pointer.
    std::erase(adConfigs, config);
    LoadAd(std::make_shared<ImmersiveAdConfig>(ImmersiveAdConfig{config->adUnitID, config->adPlacement}));
}

// Null means that native adverts are off, that the placement has no config, or that its advert
// hasn't loaded; the last two are logged. The caller gets a plain pointer and doesn't own the
// advert.
ImmersiveAdvert* AdsManager::GetImmersiveInGameAd(IIGAdPlacement placement) const
{
    if (!adsSettings->UseNativeAds())
        return nullptr;
    const auto found =
        std::ranges::find(adConfigs, placement, [](const auto& each) { return each->adPlacement; });
    if (found == adConfigs.end())
        Log::Error("No ad config found for placement: {}", NameOf(placement));
    else if (!(*found)->ad)
        Log::Error("Ad not loaded yet for placement: {}", NameOf(placement));
    else
        return (*found)->ad.Get();
    return nullptr;
}
