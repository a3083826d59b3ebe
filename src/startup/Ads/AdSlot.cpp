#include "startup/Ads/AdSlot.h"

#include "packages/adverts/AdvertNetwork.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryVocab.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace AdStage = TelemetryVocab::AdStage;

float SecondsUntilRetry(int32_t failures)
{
    constexpr int32_t MAX_RETRY_EXPONENT = 6;
    return float(std::exp2(std::min(failures, MAX_RETRY_EXPONENT)));
}

void RewardedTelemetry::Begin(std::string newPlacement, int32_t newStep)
{
    *this = {std::move(newPlacement), newStep, true, false};
}

void RewardedTelemetry::Report(const char* stage) const
{
    Telemetry::RewardedAd(stage, placement, step);
}

void RewardedTelemetry::Shown() const
{
    if (isActive)
        Report(AdStage::Shown);
}

void RewardedTelemetry::Rewarded()
{
    if (isActive && !std::exchange(isGranted, true))
        Report(AdStage::Rewarded);
}

void RewardedTelemetry::End(const char* stageIfNotRewarded)
{
    if (std::exchange(isActive, false) && !isGranted)
        Report(stageIfNotRewarded);
}

bool AdSlot::CanShow() const
{
    return ad && ad->CanShow() && !Expired();
}
