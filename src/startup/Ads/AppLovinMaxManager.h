// Adverts of the mediation network, for launches that it serves. It keeps one of each full-screen format
// loaded, always from the dearest floor.
#pragma once

#include "engine/core/Component.h"
#include "startup/Ads/AdSlot.h"

#include <functional>
#include <memory>

enum class AdvertFormat : uint8_t;
namespace MediationNetwork {
struct AdInfo;
}
namespace Service {
struct Failure;
}

class AppLovinMaxManager final : public Component {
    MEMBERS_BY_NAME

public:
    using Callback = std::function<void(bool)>; // may be empty

    void InitMax(std::function<void()> onComplete); // once the network is ready, if ever

    bool CanShowInterstitialAd() const { return CanShow(interstitial); }
    bool CanShowRewardedAd() const { return CanShow(rewarded); }
    void ShowInterstitial(Callback onComplete); // true: it was closed after it was seen
    // True: the reward is paid; false: none was shown. Nothing when it is closed too early.
    void ShowRewarded(Callback action, const std::string& placement, int32_t unlockStep);

    void RequestAndShowBannerAd(Callback action); // true: one of the floors had a banner
    void DestroyBannerAd();

protected:
    void OnCreated() override;

private:
    using Floors = std::vector<QorAdsSettingsSO::Floor>;

    struct Slot {
        AdvertFormat format;
        const char* name; // in reports
        std::string (QorAdsSettingsSO::*unitOf)(QorAdsSettingsSO::FloorType, QorAdsSettingsSO::SDKType) const;
        std::string loadedUnit = {};
        bool isLoading = false;
        bool isRetryPending = false;
        int32_t retryAttempt = 0;
        double requestedAt = 0; // in real time
        Callback onShown = {};
    };

    bool CanShow(const Slot& slot) const;
    void SetUp(Slot AppLovinMaxManager::*slot);
    void Request(Slot AppLovinMaxManager::*slot);
    void OnLoaded(Slot& slot, const MediationNetwork::AdInfo& info);
    void OnLoadFailed(Slot AppLovinMaxManager::*slot, const Service::Failure* failure);
    Routine Retry(Slot AppLovinMaxManager::*slot, float delay);
    void OnDisplayFailed(Slot AppLovinMaxManager::*slot, const Service::Failure& failure);
    void OnHidden(Slot AppLovinMaxManager::*slot);
    void OnRewardReceived();
    static void OnAdRevenuePaidEvent(const MediationNetwork::AdInfo& info);

    void SetUpBanner();
    void RequestAndShowBannerAdUntilFound();
    void OnBannerAnswered(bool isLoaded);

    static const Slot InterstitialSlot, RewardedSlot;

    std::shared_ptr<const QorAdsSettingsSO> adsSettings;
    Slot interstitial = InterstitialSlot, rewarded = RewardedSlot;
    RewardedTelemetry rewardedTelemetry;
    Floors bannerFloors; // still to be tried
    std::string askedBanner, loadedBanner;
    Callback onBannerDisplayed;
};
