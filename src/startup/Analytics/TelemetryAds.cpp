// Adverts, from the wish for one to what it pays.
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"

#include <utility>

std::string Telemetry::NextRewardedPlacement;
int32_t Telemetry::NextRewardedUnlockStep = -1;
std::string Telemetry::NextInterstitialPlacement;
std::string Telemetry::CurrentAdPlacement = "unknown";
bool Telemetry::InterstitialShowFailed = false;

static std::string currentAdStack = "admob";

std::string Telemetry::ConsumeRewardedPlacement(int32_t& unlockStep)
{
    const std::string placement = std::exchange(NextRewardedPlacement, {});
    CurrentAdPlacement = placement.empty() ? "unknown" : placement;
    unlockStep = std::exchange(NextRewardedUnlockStep, -1);
    return CurrentAdPlacement;
}

void Telemetry::RewardedAd(std::string_view stage, std::string_view placement, int32_t unlockStep)
{
    TelemetryCore::EventBuilder event("rewarded_ad");
    event.Add("stage", stage).Add("placement", placement).Add("ad_stack", currentAdStack);
    if (unlockStep >= 0)
        event.Add("unlock_step", unlockStep);
    event.Send();
}

void Telemetry::InterstitialOpportunity(std::string_view placement, std::string_view result)
{
    TelemetryCore::Event("interstitial_opportunity")
        .Add("placement", placement)
        .Add("result", result)
        .Add("ad_stack", currentAdStack)
        .Send();
}

void Telemetry::AdLoadRequest(std::string_view format, std::string_view stack, std::string_view adUnit)
{
    TelemetryCore::Event("ad_load_request")
        .Add("format", format)
        .Add("ad_stack", stack)
        .Add("ad_unit", adUnit)
        .Send();
}

void Telemetry::AdLoadSuccess(std::string_view format, std::string_view stack, int64_t latencyMs)
{
    TelemetryCore::Event("ad_load_success")
        .Add("format", format)
        .Add("ad_stack", stack)
        .Add("latency_ms", latencyMs)
        .Send();
}

void Telemetry::AdLoadFailed(std::string_view format, std::string_view stack, int64_t errorCode,
                             std::string_view errorMessage, int32_t retryNo)
{
    TelemetryCore::Event("ad_load_failed")
        .Add("format", format)
        .Add("ad_stack", stack)
        .Add("error_code", errorCode)
        .Add("error_message", errorMessage)
        .Add("retry_no", retryNo)
        .Send();
}

void Telemetry::ConsentError(std::string_view errorMessage, int32_t retryNo)
{
    TelemetryCore::Event("consent_error").Add("error_message", errorMessage).Add("retry_no", retryNo).Send();
}

void Telemetry::ConsentStatus(std::string_view status, std::string_view errorMessage,
                              bool adsInitializedAfter)
{
    TelemetryCore::SetUserProperty("consent_ok", adsInitializedAfter ? "1" : "0");
    static bool isSent = false;
    if (std::exchange(isSent, true))
        return;
    TelemetryCore::Event("consent_status")
        .Add("status", status)
        .Add("error_message", errorMessage)
        .Add("ads_initialized_after", adsInitializedAfter)
        .Send();
}

void Telemetry::SetAdStack(const std::string& stack)
{
    currentAdStack = stack;
    TelemetryCore::SetUserProperty("ad_stack", stack);
}

void Telemetry::SetConsent(std::string_view consent)
{
    TelemetryCore::SetUserProperty("consent_ads", consent);
}

void Telemetry::AdPaid(const AdRevenue& revenue)
{
    TelemetryCore::Event("ad_paid")
        .Add("ad_platform", "admob")
        .Add("ad_source", revenue.adSource.empty() ? "unknown" : revenue.adSource)
        .Add("ad_unit_name", revenue.adUnit)
        .Add("ad_format", revenue.adFormat)
        .Add("value", revenue.value)
        .Add("currency", revenue.currency)
        .Add("precision", revenue.precision)
        .Add("placement", revenue.placement.empty() ? "unknown" : revenue.placement)
        .Send();
}
