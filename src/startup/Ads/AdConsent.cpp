// The primary network starts only with the player's consent, or where none is needed.
#include "engine/core/Clock.h"
#include "engine/core/Dispatcher.h"
#include "engine/core/Log.h"
#include "engine/prefs/Prefs.h"
#include "packages/adverts/ConsentRegion.h"
#include "packages/adverts/ConsentService.h"
#include "startup/Ads/AdConsentManager.h"
#include "startup/Ads/AdsManager.h"
#include "startup/Analytics/Telemetry.h"

#include <algorithm>
#include <cmath>

static constexpr std::string_view UserConsent = "userConsent";
static constexpr int32_t CONSENT_MAX_RETRIES = 8;
static constexpr float CONSENT_MAX_RETRY_DELAY = 120;
static constexpr double CONSENT_TAP_RETRY_SECONDS = 30;

static const char* NameOf(ConsentService::Status status)
{
    switch (status) {
    case ConsentService::Status::NotDetermined:
        break;
    case ConsentService::Status::NotRequired:
        return "not_required";
    case ConsentService::Status::Required:
        return "required";
    case ConsentService::Status::Obtained:
    case ConsentService::Status::Accepted:
    case ConsentService::Status::Refused:
        return "obtained";
    }
    return "unknown";
}

void AdsManager::GatherConsentAndInitAdmob(bool preloadAds)
{
    consentPreloadAds = preloadAds;
    consent->isInFlight = true;
    if (!deviceCountries)
        deviceCountries = ConsentRegion::DeviceCountries();

    // May come on another thread: all that it touches is either its own copy or safe to share.
    const auto answer = [shared = consent, self = Ref(this), preloadAds, needsAdmob = NeedsAdmob(preloadAds),
                         isOutside = ConsentRegion::SurelyOutside(*deviceCountries)](
                            const std::optional<std::string>& error) {
        shared->isInFlight = false;
        if (error)
            Log::Error("Failed to gather consent with error: {}", *error);
        else
            Log::Detail("Consent: {}", NameOf(ConsentService::CurrentStatus()));
        const int32_t retryNo = shared->retryNo;
        Dispatcher::RunOnMainThread([error, retryNo] {
            ReportConsent(error);
            if (error)
                Telemetry::ConsentError(*error, retryNo);
        });

        const bool canRequest = AdConsentManager::CanRequestAds();
        shared->isRefused = !error && !canRequest;
        const bool mayStart = needsAdmob && (canRequest || (error && isOutside));
        if (mayStart && !shared->admobInitStarted.exchange(true)) {
            if (!canRequest)
                Dispatcher::RunOnMainThread([] { Telemetry::SetConsent("fallback_non_eea"); });
            StartAdmob(self, preloadAds);
        } else if (needsAdmob && !canRequest && error && retryNo < CONSENT_MAX_RETRIES) {
            Dispatcher::RunOnMainThread([self, preloadAds] {
                if (self)
                    self->StartRoutine(self->RetryConsent(preloadAds));
            });
        }
        if (!shared->finishedInitReported.exchange(true))
            shared->OnFinishedInit.Invoke();
    };
    AdConsentManager::GatherContent(answer);
}

Routine AdsManager::RetryConsent(bool preloadAds)
{
    const int32_t earlier = consent->retryNo++;
    const float delay = std::min(5 * float(std::exp2(earlier)), CONSENT_MAX_RETRY_DELAY);
    Log::Detail("Consent retry {} in {} seconds.", earlier + 1, delay);
    co_await Wait::RealSeconds{delay};
    if (!consent->isRefused)
        GatherConsentAndInitAdmob(preloadAds);
}

void AdsManager::RetryConsentOnTap()
{
    if (!initRequested || consent->admobInitStarted || appLovinMaxManager || consent->isInFlight ||
        Clock::RealTime() - lastTapConsentRetry < CONSENT_TAP_RETRY_SECONDS)
        return;
    lastTapConsentRetry = Clock::RealTime();
    Log::Detail("Consent retry on a rewarded tap.");
    GatherConsentAndInitAdmob(consentPreloadAds);
}

// Adverts run after a no as well, but that makes it no yes.
static const char* ConsentTo(bool canRequest, bool hasFailed)
{
    const ConsentService::Status status = ConsentService::CurrentStatus();
    if (status == ConsentService::Status::Refused)
        return "denied";
    if (status == ConsentService::Status::Obtained)
        return "unknown";
    return canRequest ? "granted" : hasFailed ? "unknown" : "denied";
}

void AdsManager::ReportConsent(const std::optional<std::string>& error)
{
    try {
        const bool canRequest = AdConsentManager::CanRequestAds();
        Telemetry::SetConsent(ConsentTo(canRequest, error.has_value()));
        Telemetry::ConsentStatus(error ? "error" : NameOf(ConsentService::CurrentStatus()),
                                 error.value_or(""), canRequest);
    } catch (const std::exception& exception) {
        Log::Warning("Consent telemetry failed: {}", exception.what());
    }
}

void AdsManager::SetUserConsent(bool value)
{
    Prefs::SetInt(UserConsent, value);
}

bool AdsManager::UserConsentWasSet()
{
    return Prefs::GetInt(UserConsent) == 1;
}
