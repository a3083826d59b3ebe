/*
 * Keeps one interstitial and one rewarded advert loaded through the mediation network, shows them
 * on request, and finds a banner by trying floor after floor. InitMax starts the network and
 * registers the listeners, and from then on control returns through their events. Both full-screen
 * formats run through the same methods, which are given a pointer to the Slot member they work on.
 * Request leads to OnLoaded or to a delayed retry, and the end of each showing leads to the next
 * Request. The banner has no Slot but its own floors and unit ids.
 */
#include "startup/Ads/AppLovinMaxManager.h"

#include "base/NumberText.h"
#include "base/Unicode.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "packages/adverts/AdvertNetwork.h"
#include "packages/adverts/MediationNetwork.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryVocab.h"

#include <fmt/format.h>

#include <utility>

namespace AdStage = TelemetryVocab::AdStage;

KIND(AppLovinMaxManager, Component) {}

static constexpr auto Network = QorAdsSettingsSO::SDKType::appLovinMax;

// The slot members start as copies of these templates. Only the fixed parts are given here, so a
// slot begins with no loaded unit, no callback and zero failed attempts. The pointer to the
// settings' getter lets Request serve both formats without a branch.
const AppLovinMaxManager::Slot AppLovinMaxManager::InterstitialSlot{
    AdvertFormat::Interstitial, "interstitial", &QorAdsSettingsSO::GetInterstitialAdUnitId};
const AppLovinMaxManager::Slot AppLovinMaxManager::RewardedSlot{AdvertFormat::Rewarded, "rewarded",
                                                                &QorAdsSettingsSO::GetRewardedAdUnitId};

// Callers may pass an empty callback, and calling an empty std::function throws, so the callbacks
// of adverts go through here.
template <class... Arguments>
static void Tell(const std::function<void(Arguments...)>& callback, Arguments... arguments)
{
    if (callback)
        callback(arguments...);
}

void AppLovinMaxManager::OnCreated()
{
    adsSettings = QorAdsSettingsSO::Load();
}

void AppLovinMaxManager::InitMax(std::function<void()> onComplete)
{
    // The network may answer after this component has gone, so the handler tests its reference
    // before it touches a member. In that case onComplete isn't called either.
    MediationNetwork::Start([self = Ref(this), onComplete = std::move(onComplete)] {
        if (!self)
            return;
        // The first loads are only asked for here, so onComplete means that the network runs, not
        // that an advert can be shown yet.
        self->SetUp(&AppLovinMaxManager::interstitial);
        self->SetUp(&AppLovinMaxManager::rewarded);
        self->SetUpBanner();
        Log::Detail("The mediation network has started");
        onComplete();
    });
}

// Listening comes before the first request, so that no answer can arrive before there is a handler
// for it. The handlers carry the member pointer, which also tells them whether they serve the
// rewarded format.
void AppLovinMaxManager::SetUp(Slot AppLovinMaxManager::*which)
{
    const Ref<AppLovinMaxManager> self(this);
    MediationNetwork::Listen(
        (this->*which).format,
        {.onLoaded = [self, which](const auto& info) { self->OnLoaded((*self).*which, info); },
         .onRevenuePaid = &OnAdRevenuePaidEvent,
         .onLoadFailed = [self, which](const auto* failure) { self->OnLoadFailed(which, failure); },
         .onDisplayed =
             [self, which] {
                 if (which == &AppLovinMaxManager::rewarded)
                     self->rewardedTelemetry.Shown();
             },
         .onRewardReceived = [self] { self->OnRewardReceived(); },
         .onHidden = [self, which] { self->OnHidden(which); },
         .onDisplayFailed = [self, which](const auto& failure) { self->OnDisplayFailed(which, failure); }});
    Request(which);
}

// --- loading -----------------------------------------------------------------------------------------------

bool AppLovinMaxManager::CanShow(const Slot& slot) const
{
    // The unit is empty before the first load and after a failed one. It stays set once its advert
    // was shown, so the network has the last word on whether it can be shown now.
    return !slot.loadedUnit.empty() && MediationNetwork::IsReady(slot.loadedUnit);
}

void AppLovinMaxManager::Request(Slot AppLovinMaxManager::*which)
{
    Slot& slot = this->*which;
    // One load runs at a time for a slot. While a retry waits, further requests are dropped, so
    // repeated attempts to show an advert can't cut the delay short.
    if (slot.isLoading || slot.isRetryPending)
        return;
    // Without floors nothing is asked and no retry is planned; the slot stays idle until something
    // calls Request again.
    const Floors floors = adsSettings->GetAvailableFloors(Network);
    if (floors.empty())
        return;
    const std::string unit = (*adsSettings.*slot.unitOf)(floors.front().floorType, Network);
    // Set before the call to Load, because an answer given within that call would otherwise have
    // its reset overwritten and the slot would seem to load forever.
    slot.isLoading = true;
    slot.requestedAt = Clock::RealTime();
    Telemetry::AdLoadRequest(slot.name, "max", unit);
    MediationNetwork::Load(slot.format, unit);
}

void AppLovinMaxManager::OnLoaded(Slot& slot, const MediationNetwork::AdInfo& info)
{
    slot.isLoading = false;
    // Seconds become whole milliseconds: a request at 12.0 that is answered at 13.5 gives 1500.
    // This figure is reported only if the network gives no positive latency of its own.
    const int64_t measured = int64_t((Clock::RealTime() - slot.requestedAt) * 1000);
    Telemetry::AdLoadSuccess(slot.name, "max", info.latencyMs > 0 ? info.latencyMs : measured);
    slot.loadedUnit = info.unit;
    slot.retryAttempt = 0;
}

void AppLovinMaxManager::OnLoadFailed(Slot AppLovinMaxManager::*which, const Service::Failure* failure)
{
    Slot& slot = this->*which;
    slot.isLoading = false;
    // The failure may be null, which is reported as code -1 with no message. The attempt is
    // reported before it is counted up: the first failure in a row reports 0 and then waits for
    // SecondsUntilRetry(1).
    Telemetry::AdLoadFailed(slot.name, "max", failure ? failure->code : -1, failure ? failure->message : "",
                            slot.retryAttempt);
    slot.loadedUnit.clear();
    StartRoutine(Retry(which, SecondsUntilRetry(++slot.retryAttempt)));
}

// The flag covers the whole wait and must be cleared before Request, which would otherwise return
// at once and end the chain of retries.
Routine AppLovinMaxManager::Retry(Slot AppLovinMaxManager::*which, float delay)
{
    (this->*which).isRetryPending = true;
    co_await Wait::RealSeconds{delay};
    (this->*which).isRetryPending = false;
    Request(which);
}

// --- showing -----------------------------------------------------------------------------------------------

void AppLovinMaxManager::ShowInterstitial(Callback onComplete)
{
    if (CanShowInterstitialAd()) {
        // The callback waits in the slot until OnHidden answers true or OnDisplayFailed answers
        // false. It is stored before Show, so that even an immediate event finds it.
        interstitial.onShown = std::move(onComplete);
        MediationNetwork::Show(interstitial.format, interstitial.loadedUnit);
        return;
    }
    // Too late for this caller, who is told false at once, but the advert may be ready for the
    // next one.
    Request(&AppLovinMaxManager::interstitial);
    Tell(onComplete, false);
}

void AppLovinMaxManager::ShowRewarded(Callback action, const std::string& placement, int32_t unlockStep)
{
    const std::string known = placement.empty() ? "unknown" : placement;
    if (CanShowRewardedAd()) {
        rewarded.onShown = std::move(action);
        // Begin comes before Show, so the events of this showing are reported with its placement
        // and unlock step.
        rewardedTelemetry.Begin(known, unlockStep);
        MediationNetwork::Show(rewarded.format, rewarded.loadedUnit);
        return;
    }
    Telemetry::RewardedAd(AdStage::NotReady, known, unlockStep);
    Request(&AppLovinMaxManager::rewarded);
    Tell(action, false);
}

// The reward is paid on this event and not at closing. Taking the callback out of the slot leaves
// OnHidden nothing to answer.
void AppLovinMaxManager::OnRewardReceived()
{
    Log::Detail("Rewarded ad received reward");
    rewardedTelemetry.Rewarded();
    Tell(std::exchange(rewarded.onShown, {}), true); // however often the network says so
}

void AppLovinMaxManager::OnDisplayFailed(Slot AppLovinMaxManager::*which, const Service::Failure& failure)
{
    Slot& slot = this->*which;
    Log::Error("{} ad failed to display: {}", slot.name, failure.message);
    if (which == &AppLovinMaxManager::rewarded)
        rewardedTelemetry.End(AdStage::ShowFailed);
    else
        Telemetry::InterstitialShowFailed = true;
    // The slot is emptied before the callback runs, so whatever the callback stores there by
    // starting another showing isn't wiped out.
    Tell(std::exchange(slot.onShown, {}), false);
    Request(which);
}

void AppLovinMaxManager::OnHidden(Slot AppLovinMaxManager::*which)
{
    Slot& slot = this->*which;
    Log::Detail("{} ad closed", slot.name);
    // Taken out for both formats, but told only for an interstitial. A rewarded callback that is
    // still here had no reward before the closing and is dropped.
    const Callback onShown = std::exchange(slot.onShown, {});
    if (which == &AppLovinMaxManager::rewarded)
        rewardedTelemetry.End(AdStage::ClosedNoReward);
    else
        Tell(onShown, true);
    Request(which);
}

void AppLovinMaxManager::OnAdRevenuePaidEvent(const MediationNetwork::AdInfo& info)
{
    // Compared in capitals and anywhere in the text, so the spelling of the format's case doesn't
    // matter.
    const bool isBanner = ToUpper(info.format).find("BANNER") != std::string::npos;
    // Unit, network and revenue make up the key, so the same payment reported twice yields the
    // same key.
    const std::string dedupeKey =
        fmt::format("max_{}_{}_{}", info.unit, info.network, NumberToText(info.revenue));
    Telemetry::AdImpression("AppLovin", {.adSource = info.network,
                                         .adUnit = info.unit,
                                         .adFormat = info.format,
                                         .value = info.revenue,
                                         .currency = "USD",
                                         .precision = {},
                                         .placement = isBanner ? "banner" : Telemetry::CurrentAdPlacement,
                                         .dedupeKey = dedupeKey});
}

// --- the banner --------------------------------------------------------------------------------------------

void AppLovinMaxManager::SetUpBanner()
{
    // Unlike SetUp, this only listens; the first banner is loaded when RequestAndShowBannerAd is
    // called.
    MediationNetwork::Listen(
        AdvertFormat::Banner,
        {.onLoaded = [self = Ref(this)](const auto&) { self->OnBannerAnswered(true); },
         .onRevenuePaid = &OnAdRevenuePaidEvent,
         .onLoadFailed = [self = Ref(this)](const auto*) { self->OnBannerAnswered(false); },
         .onDisplayed = {},
         .onRewardReceived = {},
         .onHidden = {},
         .onDisplayFailed = {}});
}

void AppLovinMaxManager::RequestAndShowBannerAd(Callback action)
{
    onBannerDisplayed = std::move(action);
    bannerFloors = adsSettings->GetAvailableFloors(Network);
    RequestAndShowBannerAdUntilFound();
}

void AppLovinMaxManager::RequestAndShowBannerAdUntilFound()
{
    if (bannerFloors.empty()) {
        Tell(onBannerDisplayed, false);
        return;
    }
    // The handlers pass on only whether the load worked, so OnBannerAnswered relies on this member
    // to know which unit was meant.
    askedBanner = adsSettings->GetBannerAdUnitId(bannerFloors.front().floorType, Network);
    MediationNetwork::CreateBanner(askedBanner);
}

void AppLovinMaxManager::OnBannerAnswered(bool isLoaded)
{
    if (isLoaded) {
        // The floor that worked stays at the front of the list. With floors A, B and C, a failure
        // of A leaves B and C, and a success of B leaves them so; if B later fails to renew, C is
        // tried next.
        loadedBanner = askedBanner;
        Tell(onBannerDisplayed, true);
        return;
    }
    MediationNetwork::DestroyBanner(askedBanner);
    // This must come before the erase, which is undefined on an empty list.
    if (bannerFloors.empty())
        return; // a banner that was seen can't be renewed
    bannerFloors.erase(bannerFloors.begin());
    RequestAndShowBannerAdUntilFound();
}

void AppLovinMaxManager::DestroyBannerAd()
{
    // The id is cleared as it is handed over, so a second call does nothing.
    if (!loadedBanner.empty())
        MediationNetwork::DestroyBanner(std::exchange(loadedBanner, {}));
}
