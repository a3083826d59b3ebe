#include "startup/Ads/QorSegmentation.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/prefs/Prefs.h"
#include "market/MarketServiceV2.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryVocab.h"
#include "startup/FirebaseDispatch.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace InterstitialResult = TelemetryVocab::InterstitialResult;

namespace {

constexpr double CooldownV2 = 120;

struct Launch {
    QorSegmentation::Status status = QorSegmentation::Status::Bronze;
    int64_t lastInterstialShowedTime = 0; // UTC, like the next
    int64_t v2HoldUntil = 0;
    std::string placement = "unknown"; // of the request in progress
};
Launch launch;

void Tell(const QorSegmentation::Callback& callback, bool answer)
{
    if (callback)
        callback(answer);
}

int64_t Ticks(double seconds)
{
    constexpr double Year = 365 * 24 * 3600.0;
    return int64_t(std::clamp(seconds, 0.0, Year) * Clock::TicksPerSecond);
}

void LogInterstitialOpportunity(std::string_view result)
{
    Telemetry::InterstitialOpportunity(launch.placement, result);
}

QorSegmentation::Callback TrackInterstitialShow(QorSegmentation::Callback callback)
{
    Telemetry::CurrentAdPlacement = launch.placement;
    Telemetry::InterstitialShowFailed = false;
    return [placement = launch.placement, callback = std::move(callback)](bool isShown) {
        const bool hasFailed = std::exchange(Telemetry::InterstitialShowFailed, false);
        Telemetry::InterstitialOpportunity(placement, isShown     ? InterstitialResult::Shown
                                                      : hasFailed ? InterstitialResult::ShowFailed
                                                                  : InterstitialResult::NotLoaded);
        callback(isShown);
    };
}

void ShowAfterCooldown(std::optional<double> forcedCooldown, const QorSegmentation::Callback& onComplete)
{
    constexpr double UsualCooldown = 300;
    double cooldown = forcedCooldown.value_or(FirebaseDispatch::Instance().GetInterstitialCooldownInSec());
    if (!std::isfinite(cooldown))
        cooldown = UsualCooldown;
    if (launch.lastInterstialShowedTime + Ticks(cooldown) >= Clock::UtcTicks()) {
        LogInterstitialOpportunity(InterstitialResult::Cooldown);
        Tell(onComplete, false);
        return;
    }
    AdsManager::Instance().ShowInterstitial(TrackInterstitialShow([onComplete](bool isShown) {
        if (isShown)
            launch.lastInterstialShowedTime = Clock::UtcTicks();
        Tell(onComplete, isShown);
    }));
}

}

std::string_view QorSegmentation::Key(Status status)
{
    return status == Status::Gold ? "gold" : status == Status::Silver ? "silver" : "bronze";
}

std::optional<QorSegmentation::Status> QorSegmentation::SegmentationStatus(std::string_view key)
{
    for (const Status status : {Status::Bronze, Status::Silver, Status::Gold})
        if (key == Key(status))
            return status;
    return {};
}

QorSegmentation::Status QorSegmentation::CurrentStatus()
{
    return launch.status;
}

void QorSegmentation::SetStatus(Status status)
{
    launch.status = status;
    QorPlayerPref::segmentationStatus.Set(Key(status));
}

void QorSegmentation::Init()
{
    SetStatus(SegmentationStatus(QorPlayerPref::segmentationStatus.Get()).value_or(Status::Bronze));
    if (QorPlayerPref::AdsRemoved.Exists() && launch.status != Status::Gold)
        SetStatus(Status::Gold);
    Log::Detail("Current Segmentation sgm is: {}", Key(launch.status));
}

void QorSegmentation::HoldInterstitialsV2(double seconds)
{
    launch.v2HoldUntil = Clock::UtcTicks() + Ticks(seconds);
}

void QorSegmentation::ShowInterstitialAdIfNeeded(const Callback& onComplete, std::string placement)
{
    const std::string next = std::exchange(Telemetry::NextInterstitialPlacement, {});
    if (placement.empty())
        placement = next.empty() ? "unknown" : next;
    launch.placement = std::move(placement);
    const bool isV2 = EconomyService::IsV2();
    if (isV2 && (MarketServiceV2::Day() == 0 || Clock::UtcTicks() < launch.v2HoldUntil)) {
        LogInterstitialOpportunity(InterstitialResult::BlockedTutorial);
        Tell(onComplete, false);
        return;
    }
    ApplyIfNeeded(SgmAction::InterstitialAd, isV2 ? std::optional(CooldownV2) : std::nullopt, onComplete);
}

void QorSegmentation::ApplyIfNeeded(SgmAction action, std::optional<double> forcedCooldown,
                                    const Callback& onComplete)
{
    if (launch.status == Status::Gold) {
        if (action == SgmAction::InterstitialAd)
            LogInterstitialOpportunity(QorPlayerPref::AdsRemoved.Exists()
                                           ? InterstitialResult::BlockedRemoveAds
                                           : InterstitialResult::BlockedSegment);
        Tell(onComplete, false);
        return;
    }
    switch (action) {
    case SgmAction::InterstitialAd:
        ShowAfterCooldown(forcedCooldown, onComplete);
        break;
    case SgmAction::NativeAd:
    case SgmAction::CanRequestIntrusiveAd:
        Tell(onComplete, true);
        break;
    case SgmAction::Offer:
    case SgmAction::CoinMultiplier:
        Tell(onComplete, launch.status == Status::Bronze);
        break;
    case SgmAction::ShowBannerAd:
        AdsManager::Instance().RequestAndShowBannerAd(onComplete);
        break;
    }
}

void QorSegmentation::LogAction(UserAction action)
{
    if (action == UserAction::Purchase && launch.status != Status::Gold) {
        SetStatus(Status::Gold);
    } else if (action == UserAction::ViewRewardedAd && launch.status == Status::Bronze) {
        SetStatus(Status::Silver);
        launch.lastInterstialShowedTime = Clock::UtcTicks();
    }
}

void QorSegmentation::RemoveAds()
{
    QorPlayerPref::AdsRemoved.Set(true);
    LogAction(UserAction::Purchase);
}

void QorSegmentation::StartAnew()
{
    launch = {};
}
