// Everything about adverts: which network serves this launch, the player's consent, and one advert of each
// full-screen format that is ready to be shown.
#pragma once

#include "engine/core/CallbackList.h"
#include "engine/core/Component.h"
#include "startup/Ads/AdSlot.h"

#include <atomic>
#include <functional>
#include <memory>
#include <optional>

struct AdvertRevenue;
struct AdvertSource;
namespace Service {
struct Failure;
}

class AdvertBanner;
class AppLovinMaxManager;
class ImmersiveAdvert;

class AdsManager final : public Component {
    MEMBERS_BY_NAME

public:
    enum class RewardAdType : int32_t { Gameplay };

    static AdsManager& Instance(); // made on first use; it outlives all scenes

    // Once per launch. Afterwards the handlers of OnFinishedInit are called, on any thread.
    void InitAds();
    uint32_t AddFinishedInit(CallbackList::Callback callback)
    {
        return consent->OnFinishedInit.Add(callback);
    }
    void RemoveFinishedInit(uint32_t id) { consent->OnFinishedInit.Remove(id); }

    // True: the reward is earned. False at once: there is no advert. Nothing when it is closed too early.
    void ShowRewarded(RewardAdType type, std::function<void(bool)> action);
    // True when it was closed, false when none was shown.
    void ShowInterstitial(std::function<void(bool)> onComplete);
    bool CanShowInterstitialAd() const;
    bool CanShowRewardAd() const;
    void RequestInterstitialAd();
    void RequestRewardedAd();
    void RestartInterstialCooldown() { RequestInterstitialAd(); }
    static void OpenAdInspector(); // the network's own page for developers

    void RequestAndShowBannerAd(std::function<void(bool)> action); // may be empty
    void DestroyBannerTop();

    // When the game is opened again; never over another advert.
    void RequestAndLoadAppOpenAd(QorAdsSettingsSO::FloorType floor);
    void ShowAppOpenAdIfAvailable();
    void ShowAppOpenAdConditionally(); // the same, and the log tells who has asked

    ImmersiveAdvert* GetImmersiveInGameAd(IIGAdPlacement placement) const; // none: it isn't there yet

    // What the player has said elsewhere than in the consent service's form, which doesn't read it.
    static void SetUserConsent(bool value);
    static bool UserConsentWasSet();
    void OnConsentReceived() const { consent->OnFinishedInit.Invoke(); }

protected:
    void OnCreated() override;

private:
    using Network = QorAdsSettingsSO::SDKType;

    // What the consent service's own thread touches too.
    struct Consent {
        std::atomic<bool> isInFlight = false;
        std::atomic<bool> admobInitStarted = false;
        std::atomic<bool> finishedInitReported = false;
        std::atomic<bool> isRefused = false; // by the player, who isn't asked again of itself
        std::atomic<int32_t> retryNo = 0;    // automatic ones of this launch
        CallbackList OnFinishedInit;
    };

    void InitByLanguage();
    void InitAdsByBalancer();
    void InitAppLovin();
    void InitAdmob(bool preloadAds);
    bool NeedsAdmob(bool preloadAds) const { return preloadAds || adsSettings->UseNativeAds(); }
    static void StartAdmob(Ref<AdsManager> manager, bool preloadAds); // from any thread
    Routine PreloadAgainAndAgain();
    void PreloadAdRequests();

    // Loads of a slot: floor by floor until one has an advert.
    void RequestAd(AdSlot AdsManager::*slot);
    void RequestAdUntilFound(AdSlot AdsManager::*slot);
    void OnAdAnswered(AdSlot AdsManager::*slot, const std::string& unit, std::shared_ptr<Advert> ad,
                      const Service::Failure* failure);
    void OnSlotLoadFinished(AdSlot AdsManager::*slot, bool success);
    Routine RetrySlotLoad(AdSlot AdsManager::*slot);
    void LogAdPaid(const std::optional<AdvertSource>& source, const AdvertRevenue& revenue,
                   const std::string& format, const std::string& unit) const;
    void ListenToRewarded(Advert& ad);
    void ShowLoadedInterstitial(const std::function<void(bool)>& answer);
    Routine GiveUpOnInterstitial(std::function<void(bool)> answer);

    void RequestAndShowBannerAdUntilFound();
    void OnBannerAnswered(bool isLoaded);
    Routine ShowAppOpenAd();
    void ReplaceAppOpenAd(const std::shared_ptr<Advert>& shown);

    // Adverts for places in the town.
    struct ImmersiveAdConfig {
        std::string adUnitID;
        IIGAdPlacement adPlacement{};
        Ref<ImmersiveAdvert> ad = {}; // none: not loaded yet
        float currentRetryDelay = 1;
    };
    void PreloadNativeAdRequest();
    void LoadAd(const std::shared_ptr<ImmersiveAdConfig>& config);
    void OnImmersiveLoaded(const std::shared_ptr<ImmersiveAdConfig>& config, Ref<ImmersiveAdvert> ad);
    Routine RetryAdLoad(std::shared_ptr<ImmersiveAdConfig> config);
    void OnImpression(const std::shared_ptr<ImmersiveAdConfig>& config);

    void GatherConsentAndInitAdmob(bool preloadAds);
    Routine RetryConsent(bool preloadAds);
    void RetryConsentOnTap();
    static void ReportConsent(const std::optional<std::string>& error);

    static Ref<AdsManager> instance;

    std::shared_ptr<const QorAdsSettingsSO> adsSettings;
    const std::shared_ptr<Consent> consent = std::make_shared<Consent>();
    bool initRequested = false;
    bool admobReady = false;
    bool consentPreloadAds = false;
    double lastTapConsentRetry = -999; // in real time
    std::optional<std::vector<std::string>> deviceCountries;

    AdSlot interstitialSlot{"interstitial"};
    AdSlot rewardedSlot{"rewarded"};
    RewardedTelemetry rewardedTelemetry;
    Ref<AppLovinMaxManager> appLovinMaxManager; // where the mediation network serves this launch

    Ref<AdvertBanner> bannerView;
    std::vector<QorAdsSettingsSO::Floor> bannerFloors; // still to be tried
    std::function<void(bool)> onBannerAnswered;
    std::shared_ptr<Advert> appOpenAd;
    std::vector<std::shared_ptr<ImmersiveAdConfig>> adConfigs;

    bool isNativeShowing = false; // boards in town never come before anything
    bool isInterstialShowing = false;
    bool isBannerShowing = false;
    bool isRewardedShowing = false;
    bool isShowingAppOpenAd = false;
};
