// Adverts, from the wish for one to what it pays.
#include "base/Unicode.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/TextMap.h"
#include "startup/Analytics/AdRevenue.h"
#include "startup/Analytics/Milestones.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"
#include "startup/Analytics/TelemetryState.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

std::string Telemetry::NextRewardedPlacement;
int32_t Telemetry::NextRewardedUnlockStep = -1;
std::string Telemetry::NextInterstitialPlacement;
// Stays "unknown" until ConsumeRewardedPlacement runs for the first time, and keeps the last
// placement after that.
std::string Telemetry::CurrentAdPlacement = "unknown";
bool Telemetry::InterstitialShowFailed = false;

static std::string currentAdStack = "admob";
static bool isConsentSent = false;
// Keyed by dedupeKey and shared by AdImpression and AdPaid, so one payment that arrives through
// both still counts once.
static TextMap<double> recentImpressions; // when each was paid, in real time

const std::string& Telemetry::CurrentAdStack()
{
    return currentAdStack;
}

// Takes the wish and clears it in the same step, so an advert that nobody announced is reported as
// "unknown" with step -1 instead of inheriting the placement of the one before.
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
    // Step 0 is a real step and is sent; only the -1 of a lone advert is left out.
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
    // The property follows every call, as the consent may change while the game runs, but the
    // event below goes out for the first call only.
    TelemetryCore::SetUserProperty("consent_ok", adsInitializedAfter ? "1" : "0");
    if (std::exchange(isConsentSent, true))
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

// --- what adverts pay --------------------------------------------------------------------------------------

static constexpr double AdRevenueThresholds[] = {0.005, 0.01, 0.02, 0.05, 0.1, 0.25}; // dollars

// Brings the networks' spellings down to a few names. The order of the tests matters: "Rewarded
// Interstitial" contains both REWARD and INTER and has to end as REWARDED. A format that matches
// nothing is passed on in capitals, so "native ad" becomes "NATIVE_AD".
std::string AdRevenue::NormalizeAdFormat(std::string_view format)
{
    std::string text = ToUpper(format);
    std::ranges::replace(text, ' ', '_');
    const auto has = [&text](const char* part) { return text.find(part) != text.npos; };
    if (has("REWARD"))
        return "REWARDED";
    if (has("INTER"))
        return "INTER";
    if (has("APP") && has("OPEN"))
        return "APP_OPEN";
    if (has("BANNER") || has("MREC") || has("LEADER"))
        return "BANNER";
    return text.empty() ? "UNKNOWN" : text;
}

// Names the highest threshold that was reached. For 0.03 the search stops at 0.05, the first one
// above, and the one before it gives "0.020+". A sum equal to a threshold counts as having reached
// it. Below 0.005 there is nothing before the found one, hence the "0"; from 0.25 on the search
// ends behind the array, and its last entry is used.
std::string AdRevenue::Bucket(double dollars)
{
    const double* const above = std::ranges::upper_bound(AdRevenueThresholds, dollars);
    return above == std::begin(AdRevenueThresholds) ? "0" : fmt::format("{:.3f}+", above[-1]);
}

// Makes the thresholds ten times nearer in the test mode. Count multiplies thresholds by it and
// divides the total by it, which have to stay in step.
double AdRevenue::TestFactor()
{
    return Milestones::IsTestMode() ? 0.1 : 1;
}

// Not a mere question: a key that isn't a repeat is remembered here, so call it once per payment.
// A repeat doesn't renew the time. With a payment at 0 s, the same key is dropped at 8 s but
// counts again at 12 s.
static bool IsRepeated(std::string_view key)
{
    constexpr double SecondsToRepeat = 10;
    constexpr size_t MostRemembered = 50;
    if (key.empty())
        return false;
    const double now = Clock::RealTime();
    const auto found = recentImpressions.find(key);
    if (found != recentImpressions.end() && now - found->second < SecondsToRepeat)
        return true;
    // Keeps the map small without looking for old entries: it is emptied as a whole once it holds
    // 51 keys, and the current key is the first of the new round.
    if (recentImpressions.size() > MostRemembered)
        recentImpressions.clear();
    recentImpressions.insert_or_assign(std::string(key), now);
    return false;
}

// Sent as essential, so the publisher's switch doesn't hold back reports of revenue. Empty texts
// such as a missing `src` are left out by Add, while the source and the placement are always
// present, as "unknown" if need be.
static void SendRevenue(const char* event, std::string_view platform, const Telemetry::AdPayment& revenue,
                        std::string_view src)
{
    TelemetryCore::Event(event)
        .Add("ad_platform", platform)
        .Add("ad_source", revenue.adSource.empty() ? "unknown" : revenue.adSource)
        .Add("ad_unit_name", revenue.adUnit)
        .Add("ad_format", AdRevenue::NormalizeAdFormat(revenue.adFormat))
        .Add("value", revenue.value)
        .Add("currency", revenue.currency)
        .Add("precision", revenue.precision)
        .Add("placement", revenue.placement.empty() ? "unknown" : revenue.placement)
        .Add("src", src)
        .Send(true);
}

static void Count(const Telemetry::AdPayment& revenue)
{
    if (revenue.value <= 0)
        return;
    // The total is a sum of dollars, and no rate is known here, so other currencies are reported
    // by SendRevenue but never added.
    if (revenue.currency != "USD") {
        Log::Warning("[Telemetry] ad revenue in {} not added to the USD total", revenue.currency);
        return;
    }
    const double total = TelemetryState::AdRevenueUsd() + revenue.value;
    TelemetryState::SetAdRevenueUsd(total);
    // Goes through every threshold up to the total on each payment and relies on Milestones to
    // report each just once. A total of 0.03 fires 0.005, 0.01 and 0.02 and stops at 0.05;
    // stopping early needs the thresholds in rising order.
    for (const double threshold : AdRevenueThresholds) {
        if (total < threshold * AdRevenue::TestFactor())
            break;
        // The name and the values carry the plain threshold even in the test mode, where a total
        // of 0.001 already fires the one for 0.01.
        Milestones::Fire(fmt::format("ad_revenue_milestone|{:.3f}", threshold),
                         {MilestoneExtra::D("threshold", threshold), MilestoneExtra::D("value", threshold),
                          MilestoneExtra::S("currency", "USD")});
    }
    // Scaled back so that the bucket agrees with the milestones: in the test mode a total of 0.003
    // counts as 0.03 and gives "0.020+".
    TelemetryCore::SetUserProperty("ad_rev_bucket", AdRevenue::Bucket(total / AdRevenue::TestFactor()));
}

void Telemetry::AdImpression(std::string_view platform, const AdPayment& revenue, std::string_view src)
{
    try {
        // Has to come before both reports and the count, or a repeated callback would add the same
        // money twice.
        if (IsRepeated(revenue.dedupeKey))
            return;
        SendRevenue("ad_impression", platform, revenue, src);
        // The same payment goes out under a second name, so that "ad_paid" covers the payments of
        // both AdImpression and AdPaid. It is counted once all the same.
        SendRevenue("ad_paid", "applovin", revenue, {});
        Count(revenue);
    } catch (const std::exception& exception) {
        Log::Warning("[Telemetry] ad_impression: {}", exception.what());
    }
}

void Telemetry::AdPaid(const AdPayment& revenue)
{
    try {
        if (IsRepeated(revenue.dedupeKey))
            return;
        SendRevenue("ad_paid", "admob", revenue, {});
        Count(revenue);
    } catch (const std::exception& exception) {
        Log::Warning("[Telemetry] ad_paid: {}", exception.what());
    }
}
