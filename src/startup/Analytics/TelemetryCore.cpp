/*
 * Builds events and user properties and hands them to the cloud, or keeps them until FirebaseReady
 * says that it can take them. An EventBuilder collects parameters; its Send adds the level, the
 * day and the economy's version, then delivers, queues or drops the event, depending on the shared
 * `launch`. User properties take a similar way, but only changed values travel, and the
 * publisher's switch doesn't touch them. FirebaseReady reads that switch, empties both stores,
 * properties first, and ends with a report of its own.
 */
#include "startup/Analytics/TelemetryCore.h"

#include "base/NumberText.h"
#include "base/Unicode.h"
#include "engine/core/Build.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/TextMap.h"
#include "startup/Analytics/TelemetryHost.h"
#include "startup/Analytics/TelemetryState.h"
#include "startup/FirebaseDispatch.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/Progress.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

// When 200 events wait, later ones are dropped, essential ones too, so the beginning of a launch
// is what survives. The onSent of a dropped event is never called.
static constexpr size_t MaxQueue = 200;
static constexpr size_t MaxStringLength = 100; // in UTF-16 units
static constexpr size_t MaxNameLength = 40;

namespace {

struct Pending {
    std::string name;
    TelemetryCore::Parameters parameters;
    // Kept with the event because the switch is read only in FirebaseReady, when queued events are
    // already built.
    bool isEssential = false;
    std::function<void()> onSent;
};

struct Launch {
    std::vector<Pending> queue;
    // The last value set in this launch, delivered or not; SetUserProperty compares with it.
    TextMap<std::string> userProperties;
    // Only the latest value of each name waits here, so one that changed three times before the
    // cloud was ready is delivered once.
    TextMap<std::string> pendingUserProperties;
    bool isReady = false;
    bool isEnabled = true;
    float playSeconds = 0;
};
Launch launch;

// Lower case letters, digits and underscores, beginning with a letter: "bus_trip" passes,
// "2nd_trip" and "Bus" don't. A wrong name only causes a warning in development builds; the event
// is still sent.
bool IsName(std::string_view name)
{
    const auto isLetter = [](char c) { return c >= 'a' && c <= 'z'; };
    return !name.empty() && name.size() <= MaxNameLength && isLetter(name.front()) &&
           std::ranges::all_of(name,
                               [&](char c) { return isLetter(c) || (c >= '0' && c <= '9') || c == '_'; });
}

// A loss, or -1 for what there is none of.
bool MayBeNegative(std::string_view key)
{
    // Only silences the warning in AddWhole; a new parameter that can fall below zero belongs in
    // this list.
    constexpr std::string_view keys[] = {
        "unlock_step", "hold_min",           "profit", "parts",         "bet",      "error_code", "capacity",
        "skills",      "missions_claimable", "dur_s",  "thermal_state", "max_price"};
    return std::ranges::count(keys, key) > 0;
}

void Deliver(const Pending& event)
{
    // The callback comes after the hand-over, so if LogEvent throws, the sender isn't told that
    // the event went out.
    Cloud::LogEvent(event.name, event.parameters);
    if (event.onSent)
        event.onSent();
}

void DeliverUserProperty(std::string_view name, std::string_view value)
{
    if (Build::IsDevelopment)
        Log::Detail("[Telemetry] user property {}={}", name, value);
    Cloud::SetUserProperty(name, value);
}

}

// --- building an event -------------------------------------------------------------------------------------

std::string TelemetryCore::CutText(std::string_view text)
{
    // Counts UTF-16 units but cuts between whole characters. With 99 units taken, a character that
    // needs two would make 101, so it is left out and the text ends at 99.
    std::string_view rest = text;
    for (size_t units = 0; !rest.empty();) {
        std::string_view after = rest;
        char16_t written[2];
        units += size_t(ToUnits(TakeCharacter(after), written));
        if (units > MaxStringLength)
            break;
        rest = after;
    }
    return std::string(text.substr(0, text.size() - rest.size()));
}

TelemetryCore::EventBuilder::EventBuilder(std::string_view eventName) : name(eventName)
{
    constexpr size_t UsualParameters = 16;
    parameters.reserve(UsualParameters);
    if (!Build::IsDevelopment)
        return;
    debug = name;
    if (!IsName(name))
        Log::Warning("[Telemetry] invalid event name: {}", name);
}

TelemetryCore::EventBuilder& TelemetryCore::EventBuilder::AddWhole(std::string_view key, int64_t value)
{
    parameters.push_back({std::string(key), value});
    if (Build::IsDevelopment) {
        debug += fmt::format(" {}={}", key, value);
        if (value < 0 && !MayBeNegative(key))
            Log::Warning("[Telemetry] negative {} on {}", key, name);
    }
    return *this;
}

TelemetryCore::EventBuilder& TelemetryCore::EventBuilder::Add(std::string_view key, double value)
{
    parameters.push_back({std::string(key), value});
    if (Build::IsDevelopment)
        debug += fmt::format(" {}={}", key, NumberToText(value));
    return *this;
}

TelemetryCore::EventBuilder& TelemetryCore::EventBuilder::Add(std::string_view key, std::string_view value)
{
    if (value.empty())
        return *this;
    std::string text = CutText(value);
    if (Build::IsDevelopment) {
        // Sizes in bytes can be compared here because CutText returns a beginning of the same
        // text: shorter means cut.
        if (text.size() < value.size())
            Log::Warning("[Telemetry] {} truncated on {}", key, name);
        debug += fmt::format(" {}={}", key, text);
    }
    parameters.push_back({std::string(key), std::move(text)});
    return *this;
}

TelemetryCore::Parameters TelemetryCore::WithDebugMode(Parameters parameters)
{
    if (Build::IsDevelopment)
        parameters.push_back({"debug_mode", int64_t(1)});
    return parameters;
}

// Moves the name and the parameters out of the builder, so each builder can send only once.
void TelemetryCore::EventBuilder::Send(bool isEssential, std::function<void()> onSent)
{
    // Read now and not at delivery, so an event that waits in the queue keeps the level and day at
    // which it happened.
    Add("lvl", Progress::Level()).Add("gday", Progress::Day.Get()).Add("econ_v", EconomyVersion());
    parameters = WithDebugMode(std::move(parameters));
    if (Build::IsDevelopment) {
        if (parameters.size() > Cloud::MostParameters)
            Log::Warning("[Telemetry] {} has {} parameters, and the service keeps {}", name,
                         parameters.size(), Cloud::MostParameters);
        Log::Detail("[Telemetry] {}", debug);
    }
    // Until FirebaseReady the switch counts as on, so everything is queued and sorted out there.
    if (!launch.isEnabled && !isEssential)
        return;
    Pending event{std::move(name), std::move(parameters), isEssential, std::move(onSent)};
    if (launch.isReady)
        Deliver(event);
    else if (launch.queue.size() < MaxQueue)
        launch.queue.push_back(std::move(event));
}

// --- the way out -------------------------------------------------------------------------------------------

void TelemetryCore::SetUserProperty(std::string_view name, std::string_view value)
{
    const auto known = launch.userProperties.find(name);
    if (known != launch.userProperties.end() && known->second == value)
        return;
    launch.userProperties.insert_or_assign(std::string(name), std::string(value));
    if (launch.isReady)
        DeliverUserProperty(name, value);
    else
        launch.pendingUserProperties.insert_or_assign(std::string(name), std::string(value));
}

void TelemetryCore::FirebaseReady()
{
    // Set before anything else, so that whatever is sent from here on, even by an onSent during
    // the loop below, is delivered at once and doesn't land in the queue again.
    if (std::exchange(launch.isReady, true))
        return;
    bool isFromConsole = false;
    launch.isEnabled = FirebaseDispatch::Instance().GetTelemetryEnabled(isFromConsole);
    TelemetryHost::Create();
    // Taken before the queue is emptied, for the report at the end.
    const size_t queued = launch.queue.size();
    // Properties go first, so that the queued events are logged with them already set. The
    // exchange leaves an empty map behind, and the loop walks its own copy.
    for (const auto& [name, value] : std::exchange(launch.pendingUserProperties, {}))
        DeliverUserProperty(name, value);
    for (const Pending& event : std::exchange(launch.queue, {}))
        if (event.isEssential || launch.isEnabled)
            Deliver(event);

    const int64_t readyMs = int64_t(Clock::RealTime() * 1000);
    const bool isFirstLaunch = QorPlayerPref::IsFirstStart.Get();
    const int32_t launchNumber = QorPlayerPref::SessionNumber.Get();
    if (Build::IsDevelopment)
        Log::Detail("[Telemetry] telemetry_state enabled={} from_console={} ready_ms={} first_launch={} "
                    "launch_n={} queued={}",
                    launch.isEnabled ? "True" : "False", isFromConsole ? "True" : "False", readyMs,
                    isFirstLaunch ? "True" : "False", launchNumber, queued);
    // Goes straight to the cloud, past Send, so it arrives even when the switch is off and tells
    // that it is.
    Cloud::LogEvent("telemetry_state", WithDebugMode({{"enabled", int64_t(launch.isEnabled)},
                                                      {"from_console", int64_t(isFromConsole)},
                                                      {"ready_ms", readyMs},
                                                      {"first_launch", int64_t(isFirstLaunch)},
                                                      {"launch_n", int64_t(launchNumber)},
                                                      {"queued", int64_t(queued)}}));
}

void TelemetryCore::RefreshKillSwitch()
{
    // Before that there is nothing to refresh, as FirebaseReady reads the switch itself. A change
    // affects later events only; those dropped while it was off don't come back.
    if (!launch.isReady)
        return;
    const bool wasEnabled =
        std::exchange(launch.isEnabled, FirebaseDispatch::Instance().GetTelemetryEnabled());
    if (Build::IsDevelopment && wasEnabled != launch.isEnabled)
        Log::Detail("[Telemetry] kill switch: {}", launch.isEnabled ? "enabled" : "disabled");
}

std::string_view TelemetryCore::EconomyVersion()
{
    return EconomyService::IsV2() ? "2026.11-v2" : "2026.10-a";
}

int32_t TelemetryCore::PlayMinutes()
{
    // Full minutes, rounded down: 119 seconds are 1.
    return int32_t(TelemetryState::PlaySeconds() / 60);
}

float TelemetryCore::SessionPlaySeconds()
{
    return launch.playSeconds;
}

void TelemetryCore::AddPlaySeconds(float seconds)
{
    launch.playSeconds += seconds;
}

void TelemetryCore::StartAnew()
{
    // Also throws away waiting events without calling their onSent, and takes the switch as on
    // again.
    launch = {};
}
