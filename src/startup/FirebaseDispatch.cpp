/*
 * Brings up the cloud services and loads the remote values within a limited time, so that the game
 * can go on without them. InitFirebase waits for the dependency check or a deadline and then
 * starts the services; FetchDataAsync activates earlier values, fetches new ones and raises
 * FetchCompleted. Both count from waitStart, which InitFirebase sets, so it has to run first. The
 * app state passes from NotAsked through Checking to Ready or Failed, and only the first answer
 * counts.
 */
#include "startup/FirebaseDispatch.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "packages/cloud/Cloud.h"
#include "packages/cloud/RemoteConfig.h"
#include "packages/cloud/SocialNetwork.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"

#include <fmt/format.h>

#include <atomic>
#include <memory>
#include <utility>

// A player waits this long for all of the cloud, of which the last seconds are the fetch's.
static constexpr double SecondsForCloud = 13;
static constexpr double FetchWaitSeconds = 4;
// 13 - 4 = 9 seconds, shared by the dependency check and the first activation: if the check takes
// 6, the activation has 3 left.
static constexpr double SecondsUntilFetch = SecondsForCloud - FetchWaitSeconds;

FirebaseDispatch& FirebaseDispatch::Instance()
{
    static FirebaseDispatch instance;
    return instance;
}

void FirebaseDispatch::StartAnew()
{
    app = App::NotAsked;
    isInitialized = false;
}

void FirebaseDispatch::InitFacebook()
{
    if (SocialNetwork::IsInitialized()) {
        SocialNetwork::ActivateApp();
        return;
    }
    // Looks again inside the callback, because an answer does not yet mean success.
    SocialNetwork::Initialize([] {
        if (SocialNetwork::IsInitialized())
            SocialNetwork::ActivateApp();
    });
}

// --- the start of the services -----------------------------------------------------------------------------

void FirebaseDispatch::PrepareApp()
{
    // Only the first call asks. It may be made ahead of InitFirebase, whose own call then does
    // nothing and finds the check running or already answered.
    if (app != App::NotAsked)
        return;
    // Set before the check starts, since OnChecked drops every answer that comes in another state.
    app = App::Checking;
    try {
        Cloud::CheckDependencies([this](Cloud::Dependencies dependencies, const std::string* error) {
            if (error)
                OnChecked(false, fmt::format("The dependency check failed: {}", *error));
            else
                OnChecked(dependencies == Cloud::Dependencies::Available,
                          fmt::format("Could not resolve all dependencies: {}", Cloud::NameOf(dependencies)));
        });
    } catch (const std::exception& exception) {
        OnChecked(false, fmt::format("The dependency check failed: {}", exception.what()));
    }
}

void FirebaseDispatch::OnChecked(bool isAvailable, const std::string& error)
{
    if (app != App::Checking)
        return; // too late: the game has started without the cloud
    app = isAvailable ? App::Ready : App::Failed;
    if (!isAvailable)
        Log::Error(error);
}

Routine FirebaseDispatch::InitFirebase()
{
    FirebaseDispatch* self = &Instance();
    self->PrepareApp();
    // Time that passed between an early PrepareApp and this line is not counted as waiting.
    self->waitStart = Clock::RealTime();
    const double end = self->waitStart + SecondsUntilFetch;
    co_await Wait::Until([self, end] { return self->app != App::Checking || Clock::RealTime() >= end; });
    // Moves the state to Failed, so that an answer after the deadline is ignored.
    if (self->app == App::Checking)
        self->OnChecked(false, fmt::format("The dependency check did not answer in {} s", SecondsUntilFetch));
    if (self->app == App::Ready)
        self->StartServices();
    else
        Log::Error("The cloud services are not started: the dependency check failed");
}

void FirebaseDispatch::StartServices()
{
    try {
        Cloud::CollectReports();
        // Skipped if CollectReports throws. The steps after this block run in either case.
        RegisterDefaults();
    } catch (const std::exception& exception) {
        Log::Error("The start of the cloud services failed: {}", exception.what());
        LogException(exception);
    }
    TelemetryCore::FirebaseReady();
    try {
        ListenToMessages();
    } catch (const std::exception& exception) {
        Log::Error("The start of push messages failed: {}", exception.what());
        LogException(exception);
    }
    // Reached even when one of the blocks above has failed, as they only log. From here on
    // LogEvent sends.
    isInitialized = true;
}

void FirebaseDispatch::RegisterDefaults()
{
    using Key = RemoteConfigKey;
    // The values are texts, also for numbers and switches. StartingMoney and StartingGems get no
    // default here.
    RemoteConfig::SetDefaults(
        {
            {Key::LogCrashlyticsException, "true"},
            {Key::InsterstitialCooldownInSec, "300"},
            {Key::GadsmeAdsOn, "false"},
            {Key::AdmobBalancer, "1"},
            {Key::XpMultiplier, "1"},
            {Key::UnlockAllParkings, "1"},
            {Key::GemRewardOption, "0"},
            {Key::EnableSaveCarPosition, "1"},
            {Key::EnableProfitRegression, "0"},
            {Key::TiersMultiplier, "1"},
            {Key::TelemetryEnabled, "true"},
            {Key::EconVariant, "v1"},
            {Key::EconKillSwitch, "false"},
            {Key::EconV2MinBuild, "0"},
        },
        [](const Service::Failure* failure) {
            if (failure)
                Log::Error("Remote Config defaults failed: {}", failure->message);
            else
                Log::Detail("RemoteConfig configured and ready!");
            TelemetryCore::RefreshKillSwitch();
        });
}

void FirebaseDispatch::ListenToMessages()
{
    Cloud::ListenToMessages(
        {.onToken = [](const std::string&) { Log::Detail("Received a registration token"); },
         .onMessage =
             [](const std::string& sender) { Log::Detail("Received a new message from: {}", sender); }});
}

// --- fetching ----------------------------------------------------------------------------------------------

Routine FirebaseDispatch::FetchDataAsync()
{
    FirebaseDispatch* self = &Instance();
    Log::Detail("Fetching data...");
    try {
        const Service::Task activation = RemoteConfig::Activate();
        // If the check has used up the 9 seconds, this moment is already past; the wait then ends
        // at once and the fetch still follows.
        const double end = self->waitStart + SecondsUntilFetch;
        co_await Wait::Until([activation, end] { return activation.IsDone() || Clock::RealTime() >= end; });
        if (!activation.IsDone())
            Log::Error("Activate encountered an error: no answer in time");
        else if (activation.Failure())
            Log::Error("Activate encountered an error: {}", activation.Failure()->message);
        else if (RemoteConfig::HasChanged())
            TelemetryCore::RefreshKillSwitch();
    } catch (const std::exception& exception) {
        Log::Error("Activate encountered an error: {}", exception.what());
    }

    // Shared, because the callback can outlive this routine, and atomic, in case it runs on
    // another thread. A failure in time is logged below, a late one by the callback, so neither is
    // logged twice.
    const auto isLate = std::make_shared<std::atomic<bool>>(false);
    const Service::Task fetch = RemoteConfig::Fetch([isLate](const Service::Failure& failure) {
        if (*isLate)
            Log::Error("Late fetch encountered an error: {}", failure.message);
    });
    // Counted from now, not from waitStart: begun at 9 seconds at the latest, it ends at about 13.
    const double end = Clock::RealTime() + FetchWaitSeconds;
    co_await Wait::Until([fetch, end] { return fetch.IsDone() || Clock::RealTime() >= end; });
    if (!fetch.IsDone()) {
        *isLate = true;
        Log::Detail("Fetch still running after {} s: its values apply from the next launch.",
                    FetchWaitSeconds);
        self->EndFetch(false);
        co_return;
    }
    if (fetch.Failure())
        Log::Error("Fetch encountered an error: {}", fetch.Failure()->message);

    // The absence of a failure is not enough: only the status Success leads on to the activation.
    const RemoteConfig::LastFetch last = RemoteConfig::Last();
    switch (last.status) {
    case RemoteConfig::FetchStatus::Success:
        break;
    case RemoteConfig::FetchStatus::Throttled:
        Log::Detail("Fetch throttled until {}", Clock::DateText(last.throttledUntil));
        break;
    case RemoteConfig::FetchStatus::Error:
        Log::Detail("Fetch failed for unknown reason");
        break;
    case RemoteConfig::FetchStatus::Pending:
        Log::Detail("Latest Fetch call still pending.");
        break;
    case RemoteConfig::FetchStatus::Invalid:
        break;
    }
    if (last.status != RemoteConfig::FetchStatus::Success) {
        self->EndFetch(false);
        co_return;
    }
    Log::Detail("Fetch completed successfully!");
    try {
        const Service::Task activation = RemoteConfig::Activate();
        // Whatever is left of the 13 seconds: after a fetch that ended at 3, the activation may
        // take 10.
        const double limit = self->waitStart + SecondsForCloud;
        co_await Wait::Until(
            [activation, limit] { return activation.IsDone() || Clock::RealTime() >= limit; });
        if (activation.IsDone() && activation.Failure())
            Log::Error("Activate encountered an error: {}", activation.Failure()->message);
        TelemetryCore::RefreshKillSwitch();
    } catch (const std::exception& exception) {
        Log::Error("Activate encountered an error: {}", exception.what());
    }
    self->LogFetched();
    // True speaks of the fetch alone; it is also raised when the activation failed or ran out of
    // time.
    self->EndFetch(true);
}

void FirebaseDispatch::LogFetched() const
{
    Log::Detail("Remote data loaded and ready (last fetch time {}).",
                Clock::DateText(RemoteConfig::Last().at));
    Log::Detail("{}: {}", RemoteConfigKey::InsterstitialCooldownInSec, GetInterstitialCooldownInSec());
    Log::Detail("{}: {}", RemoteConfigKey::GadsmeAdsOn, GetGadsmeAdsOn());
    Log::Detail("{}: {}", RemoteConfigKey::AdmobBalancer, GetAdmobBalancer());
}

void FirebaseDispatch::EndFetch(bool success)
{
    // Comes before the event, so listeners run after the user properties were refreshed.
    Telemetry::RefreshUserProperties();
    FetchCompleted.Raise(success);
}

// --- small reports -----------------------------------------------------------------------------------------

void FirebaseDispatch::LogEvent(std::string_view name)
{
    // Earlier events are dropped, not kept for later.
    if (isInitialized)
        Cloud::LogEvent(name, TelemetryCore::WithDebugMode({}));
}

void FirebaseDispatch::LogException(const std::exception& exception)
{
    if (GetLogCrashlyticsException())
        Cloud::ReportCrash(exception.what());
}

void FirebaseDispatch::DebugLog(std::string_view text)
{
    // Passed as an argument and not as the format, so braces in the text are printed as they
    // stand.
    Log::Detail("{}", text);
}
