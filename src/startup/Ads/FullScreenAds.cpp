// Adverts between two things and those watched for a reward: each is loaded beforehand and shown once.
#include "engine/core/Clock.h"
#include "engine/core/Dispatcher.h"
#include "engine/core/Log.h"
#include "packages/adverts/AdvertNetwork.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Ads/AppLovinMaxManager.h"
#include "startup/Ads/QorSegmentation.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryVocab.h"

#include <fmt/format.h>

#include <utility>

namespace AdStage = TelemetryVocab::AdStage;

namespace {

// What differs between the two formats while loading, so that one set of methods can serve both
// slots.
struct FormatTexts {
    AdvertFormat format;
    const char* requested;
    const char* failed;
    const char* paid; // its name in reports of revenue
    std::string (QorAdsSettingsSO::*unitOf)(QorAdsSettingsSO::FloorType, QorAdsSettingsSO::SDKType) const;
};
constexpr FormatTexts InterstitialTexts{AdvertFormat::Interstitial, "Request Interstitial AD with floor ",
                                        "interstitial ad failed to load an ad with error : ", "INTER",
                                        &QorAdsSettingsSO::GetInterstitialAdUnitId};
constexpr FormatTexts RewardedTexts{AdvertFormat::Rewarded, "Request Reward AD with floor ",
                                    "Rewarded ad failed to load an ad with error : ", "REWARDED",
                                    &QorAdsSettingsSO::GetRewardedAdUnitId};

// A format other than "rewarded" counts as an interstitial. The result refers to a constant that
// lives as long as the program, so handlers may keep the reference.
const FormatTexts& TextsOf(const AdSlot& slot)
{
    return slot.format == "rewarded" ? RewardedTexts : InterstitialTexts;
}

}

// --- loading -----------------------------------------------------------------------------------------------

void AdsManager::RequestInterstitialAd()
{
    RequestAd(&AdsManager::interstitialSlot);
}

void AdsManager::RequestRewardedAd()
{
    RequestAd(&AdsManager::rewardedSlot);
}

// Starts a round over all floors with a fresh list. The loading flag stays set for the whole
// round, not just for one unit, and OnSlotLoadFinished clears it.
void AdsManager::RequestAd(AdSlot AdsManager::*which)
{
    AdSlot& slot = this->*which;
    if (!admobReady || slot.Busy())
        return;
    slot.loading = true;
    slot.floors = adsSettings->GetAvailableFloors(Network::googleAdMob);
    RequestAdUntilFound(which);
}

// Asks for the first floor left; OnAdAnswered removes it on failure and comes back here. With
// floors A and B, a failure of A leads to B, and a failure of B leaves the list empty, which ends
// the round as failed.
void AdsManager::RequestAdUntilFound(AdSlot AdsManager::*which)
{
    AdSlot& slot = this->*which;
    if (slot.floors.empty()) {
        OnSlotLoadFinished(which, false);
        return;
    }
    const FormatTexts& texts = TextsOf(slot);
    const AdFloorType floor = slot.floors.front().floorType;
    const std::string unit = (*adsSettings.*texts.unitOf)(floor, Network::googleAdMob);
    Log::Detail("{}{}", texts.requested, NameOf(floor));
    // The earlier advert and its time of loading are let go before the new request, so the slot
    // holds nothing while the answer is outstanding.
    slot.ad = nullptr;
    slot.loadedAt.reset();
    slot.requestedAt = Clock::RealTime();
    Telemetry::AdLoadRequest(slot.format, "admob", unit);
    AdvertNetwork::Load(
        texts.format, unit,
        [self = Ref(this), which, unit](std::shared_ptr<Advert> ad, const Service::Failure* failure) {
            if (self)
                self->OnAdAnswered(which, unit, std::move(ad), failure);
        });
}

void AdsManager::OnAdAnswered(AdSlot AdsManager::*which, const std::string& unit, std::shared_ptr<Advert> ad,
                              const Service::Failure* failure)
{
    AdSlot& slot = this->*which;
    const FormatTexts& texts = TextsOf(slot);
    // The floor asked for is still the first in the list, since it is removed only further down,
    // once its failure is reported.
    if (texts.format == AdvertFormat::Rewarded)
        Log::Detail("Reward AD Requested with floor {}", NameOf(slot.floors.front().floorType));
    // No advert counts as a failure even without an error, and is then reported with code -1. The
    // count of failed loads grows once for a whole round, so every floor of a round reports the
    // same number.
    if (!ad || failure) {
        const std::string message = failure ? failure->message : "";
        Log::Error("{}{}", texts.failed, message);
        Telemetry::AdLoadFailed(slot.format, "admob", failure ? failure->code : -1, message,
                                slot.failedLoads);
        slot.floors.erase(slot.floors.begin());
        RequestAdUntilFound(which);
        return;
    }
    slot.ad = std::move(ad);
    slot.loadedAt = Clock::UtcTicks();
    Telemetry::AdLoadSuccess(slot.format, "admob", int64_t((Clock::RealTime() - slot.requestedAt) * 1000));
    // The handler is stored in the advert itself, so it copies the source rather than holding the
    // advert, which would then keep itself alive.
    slot.ad->onPaid = [self = Ref(this), source = slot.ad->source, unit,
                       &texts](const AdvertRevenue& revenue) {
        if (self)
            self->LogAdPaid(source, revenue, texts.paid, unit);
    };
    OnSlotLoadFinished(which, true);
    // A rewarded advert gets its handlers as soon as it is loaded. An interstitial gets them in
    // ShowLoadedInterstitial, as they need the callback of that showing.
    if (texts.format == AdvertFormat::Rewarded)
        ListenToRewarded(*slot.ad);
}

void AdsManager::OnSlotLoadFinished(AdSlot AdsManager::*which, bool success)
{
    AdSlot& slot = this->*which;
    slot.loading = false;
    if (success) {
        slot.failedLoads = 0;
        return;
    }
    // Counted before the routine starts, so the first failed round in a row waits for
    // SecondsUntilRetry(1). A success sets the count back to zero.
    ++slot.failedLoads;
    StartRoutine(RetrySlotLoad(which));
}

// The delay is worked out once, before the wait. Afterwards RequestAd begins again with all
// floors, and it checks anew whether the network is ready and the slot free.
Routine AdsManager::RetrySlotLoad(AdSlot AdsManager::*which)
{
    AdSlot& slot = this->*which;
    slot.retryPending = true;
    const float delay = SecondsUntilRetry(slot.failedLoads);
    Log::Detail("{} ad retry {} in {} seconds.", slot.format, slot.failedLoads, delay);
    co_await Wait::RealSeconds{delay};
    slot.retryPending = false;
    RequestAd(which);
}

void AdsManager::LogAdPaid(const std::optional<AdvertSource>& source, const AdvertRevenue& revenue,
                           const std::string& format, const std::string& unit) const
{
    // Revenue comes in millionths of the currency: 12,500 micros are reported as 0.0125. The key
    // is built from the response id and left empty if there is none.
    Telemetry::AdPaid({.adSource = source ? source->network : "",
                       .adUnit = unit,
                       .adFormat = format,
                       .value = double(revenue.micros) / 1'000'000,
                       .currency = revenue.currency,
                       .precision = revenue.precision,
                       .placement = Telemetry::CurrentAdPlacement,
                       .dedupeKey = source && !source->responseId.empty()
                                        ? fmt::format("admob_{}", source->responseId)
                                        : ""});
}

// --- between two things ------------------------------------------------------------------------------------

// Whoever waits for an advert's end goes on once, also when its network never shows it, or does so too late.
void AdsManager::ShowInterstitial(std::function<void(bool)> onComplete)
{
    // Copies of the answer share this one holder. The first call empties it before telling the
    // caller, so a later call, by the advert or by the time limit, finds nothing to do.
    const auto waiting = std::make_shared<std::function<void(bool)>>(std::move(onComplete));
    const std::function<void(bool)> answer = [waiting](bool isShown) {
        if (const auto tell = std::exchange(*waiting, nullptr))
            tell(isShown);
    };
    if (appLovinMaxManager)
        appLovinMaxManager->ShowInterstitial(answer);
    else
        ShowLoadedInterstitial(answer);
    // If no advert was ready, the caller has been answered already and no time limit is needed.
    if (*waiting)
        StartRoutine(GiveUpOnInterstitial(answer));
}

Routine AdsManager::GiveUpOnInterstitial(std::function<void(bool)> answer)
{
    constexpr float LongestWait = 5; // seconds of the game, which stands still behind an advert
    // The frames' own times are added up, so only time in which frames run counts: at 0.02 seconds
    // a frame, the limit is reached after about 250 frames. The answer below has no effect if the
    // advert came first.
    for (float waited = 0; waited < LongestWait; waited += Clock::UnscaledFrame())
        co_await Wait::Frame();
    answer(false);
}

void AdsManager::ShowLoadedInterstitial(const std::function<void(bool)>& answer)
{
    if (!CanShowInterstitialAd()) {
        RequestInterstitialAd();
        answer(false);
        return;
    }
    // Closing and failure end the same way. The slot stops counting as showing before the caller
    // is told, and the next advert is requested only after that.
    const auto finish = [self = Ref(this), answer](bool isShown) {
        if (!self)
            return;
        self->interstitialSlot.SetShowing(false);
        answer(isShown);
        self->RequestInterstitialAd();
        self->isInterstialShowing = false;
    };
    Advert& ad = *interstitialSlot.ad;
    // The handlers just pass their work to the main thread, so the flags and the caller's callback
    // are touched there, whichever thread the event comes on.
    ad.onOpened = [self = Ref(this)] {
        Dispatcher::RunOnMainThread([self] { self->isInterstialShowing = true; });
    };
    ad.onClosed = [finish] { Dispatcher::RunOnMainThread([finish] { finish(true); }); };
    ad.onFailed = [finish](const Service::Failure& failure) {
        // The text is copied because this runs later, when the failure passed by reference may no
        // longer exist.
        Dispatcher::RunOnMainThread([finish, message = failure.message] {
            Log::Error("Interstitial ad failed to open full screen content with error : {}", message);
            Telemetry::InterstitialShowFailed = true;
            finish(false);
        });
    };
    // The handlers are in place and the slot is marked before Show, so even an immediate failure
    // is handled and can clear the mark.
    interstitialSlot.SetShowing(true);
    ad.Show();
}

// --- for a reward ------------------------------------------------------------------------------------------

void AdsManager::ShowRewarded(RewardAdType /*type*/, std::function<void(bool)> action)
{
    // Passed by reference to be filled in; -1 remains if no step is set. The request is reported
    // before the two networks part ways, so it is counted for both.
    int32_t unlockStep = -1;
    const std::string placement = Telemetry::ConsumeRewardedPlacement(unlockStep);
    Telemetry::RewardedAd(AdStage::Request, placement, unlockStep);
    if (appLovinMaxManager) {
        appLovinMaxManager->ShowRewarded(std::move(action), placement, unlockStep);
        return;
    }
    // A load is started for the next attempt, and the caller is told false right away instead of
    // waiting for it.
    if (!CanShowRewardAd()) {
        Telemetry::RewardedAd(AdStage::NotReady, placement, unlockStep);
        RequestRewardedAd();
        RetryConsentOnTap();
        action(false);
        return;
    }
    rewardedTelemetry.Begin(placement, unlockStep);
    rewardedSlot.SetShowing(true);
    // The callback runs when the reward is earned, not when the advert closes, so an advert closed
    // too early leaves it uncalled.
    rewardedSlot.ad->Show(
        [self = Ref(this), action = std::move(action)](const std::string& type, double amount) {
            Log::Detail("Rewarded ad rewarded the user. Type: {}, amount: {}.", type, amount);
            // The reward is noted at once, not through the dispatcher. The closing posts its End
            // to the main thread, so a reward that came first is already known there.
            if (self)
                self->rewardedTelemetry.Rewarded();
            // Only the callback is captured, so the player gets the reward even if the manager has
            // gone by then.
            Dispatcher::RunOnMainThread([action] {
                QorSegmentation::LogAction(QorSegmentation::UserAction::ViewRewardedAd);
                action(true);
            });
        });
}

// Called once for each advert loaded. Both ways a showing can end free the slot, end its telemetry
// and request the next advert, which gets handlers of its own.
void AdsManager::ListenToRewarded(Advert& ad)
{
    ad.onOpened = [self = Ref(this)] {
        Dispatcher::RunOnMainThread([self] {
            self->isRewardedShowing = true;
            self->rewardedTelemetry.Shown();
        });
    };
    ad.onClosed = [self = Ref(this)] {
        Dispatcher::RunOnMainThread([self] {
            Log::Detail("Rewarded Ad closed");
            self->isRewardedShowing = false;
            self->rewardedSlot.SetShowing(false);
            self->rewardedTelemetry.End(AdStage::ClosedNoReward);
            self->RequestRewardedAd();
        });
    };
    ad.onFailed = [self = Ref(this)](const Service::Failure& failure) {
        Dispatcher::RunOnMainThread([self, message = failure.message] {
            Log::Error("Rewarded ad failed to open full screen content with error : {}", message);
            self->rewardedSlot.SetShowing(false);
            self->rewardedTelemetry.End(AdStage::ShowFailed);
            self->RequestRewardedAd();
        });
    };
}
