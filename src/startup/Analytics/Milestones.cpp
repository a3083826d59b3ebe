#include "startup/Analytics/Milestones.h"

#include "base/NumberText.h"
#include "base/Rounding.h"
#include "engine/core/Build.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/prefs/Prefs.h"
#include "packages/services/Service.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"
#include "startup/Analytics/TelemetryState.h"
#include "startup/AppVersion.h"
#include "startup/QorPlayerPref.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

using State = TelemetryState::Milestone;

static bool isBaselineChecked = false;
static bool isTestMode = false;

// --- what a milestone says besides its name ----------------------------------------------------------------

MilestoneExtra MilestoneExtra::L(std::string_view key, int64_t value)
{
    return {std::string(key), 'l', std::to_string(value)};
}

MilestoneExtra MilestoneExtra::D(std::string_view key, double value)
{
    return {std::string(key), 'd', NumberToText(value)};
}

MilestoneExtra MilestoneExtra::S(std::string_view key, std::string_view value)
{
    std::string stored(value);
    std::ranges::replace(stored, ';', ',');
    std::ranges::replace(stored, '=', '-');
    return {std::string(key), 's', std::move(stored)};
}

static std::string Encode(const std::vector<MilestoneExtra>& extras)
{
    std::string text;
    for (const MilestoneExtra& extra : extras)
        text += fmt::format("{}={}:{};", extra.key, extra.type, extra.value);
    return text;
}

static std::vector<MilestoneExtra> Decode(std::string_view text)
{
    std::vector<MilestoneExtra> extras;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(';'));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
        const size_t equals = piece.find('=');
        if (equals != 0 && equals != piece.npos && piece.size() >= equals + 3)
            extras.push_back({std::string(piece.substr(0, equals)), piece[equals + 1],
                              std::string(piece.substr(equals + 3))});
    }
    return extras;
}

static void AddTo(TelemetryCore::EventBuilder& event, const MilestoneExtra& extra)
{
    if (extra.type == 'l')
        event.Add(extra.key, TextToInt64(extra.value).value_or(0));
    else if (extra.type == 'd')
        event.Add(extra.key, TextToNumber(extra.value).value_or(0));
    else
        event.Add(extra.key, extra.value);
}

// --- sending -----------------------------------------------------------------------------------------------

static void Send(const std::string& key, const std::vector<MilestoneExtra>& extras)
{
    const std::string name = key.substr(0, key.find('|'));
    TelemetryCore::EventBuilder event(name);
    event.Add("hours_since_install", Milestones::HoursSinceInstall())
        .Add("session_no", QorPlayerPref::SessionNumber.Get())
        .Add("play_min", TelemetryCore::PlayMinutes())
        .Add("cars_sold", PlayerStats::CarsSold())
        .Add("ad_stack", Telemetry::CurrentAdStack());
    for (const MilestoneExtra& extra : extras)
        AddTo(event, extra);
    event.Send(name == "ad_revenue_milestone", [key] { TelemetryState::MilestoneSent(key); });
}

void Milestones::Fire(const std::string& key, const std::vector<MilestoneExtra>& extras)
{
    TakeBaseline();
    if (TelemetryState::MilestoneState(key) != State::Open)
        return;
    TelemetryState::MilestoneSending(key, Encode(extras));
    Send(key, extras);
}

void Milestones::ResendUnsent()
{
    for (const std::string& key : TelemetryState::SendingMilestones()) // a copy: what is sent leaves the list
        Send(key, Decode(TelemetryState::MilestoneExtras(key)));
}

void Milestones::TakeBaseline()
{
    constexpr std::string_view Taken = "tlm_acq_baseline";
    if (std::exchange(isBaselineChecked, true) || Prefs::GetInt(Taken) == 1)
        return;
    const int32_t sold = PlayerStats::CarsSold();
    const int32_t level = Progress::Level();
    const float minutes = TelemetryState::PlaySeconds() / 60;
    const bool hasPlayed = sold > 0 || level > 0 || minutes >= 2 || QorPlayerPref::SessionNumber.Get() > 1;
    const auto skipReached = [](const auto& thresholds, double reached, const char* pattern) {
        for (const int32_t threshold : thresholds)
            if (reached >= threshold)
                TelemetryState::MilestoneSkipped(fmt::format(fmt::runtime(pattern), threshold));
    };
    if (hasPlayed) {
        skipReached(SoldThresholds, sold, "milestone_sold_{}");
        skipReached(Sold24hThresholds, sold, "milestone_sold_{}_24h");
        skipReached(LevelThresholds, level, "milestone_level_{}");
        skipReached(PlaytimeThresholds, minutes, "milestone_playtime_{}");
        skipReached(ReturnDays, DaysSinceInstall() + 1, "milestone_day_{}");
        if (Progress::DealershipLevel.Get() > 0 || Progress::HouseLevel.Get() > 0)
            TelemetryState::MilestoneSkipped("milestone_first_upgrade");
    }
    TelemetryState::SetInstallVersion(hasPlayed ? "legacy" : AppVersion::Name);
    Prefs::SetInt(Taken, 1);
    Prefs::Save();
}

// --- test mode ---------------------------------------------------------------------------------------------

void Milestones::ReadTestMode()
{
    isTestMode = Build::IsDevelopment && !Service::Folder().empty() &&
                 std::filesystem::exists(Service::Folder() / "tlm_test");
    if (isTestMode)
        Log::Detail("[Telemetry] test thresholds on (tlm_test)");
}

bool Milestones::IsTestMode()
{
    return isTestMode;
}

// --- time --------------------------------------------------------------------------------------------------

double Milestones::HoursSinceInstall()
{
    const int64_t seconds = TelemetryState::NowUnix() - TelemetryState::AppInstallUnixSeconds();
    return RoundHalfToEven(double(std::max<int64_t>(seconds, 0)) / 36) / 100;
}

int32_t Milestones::DaysSinceInstall()
{
    constexpr int64_t SecondsOfTestDay = 120;
    constexpr int64_t TicksOfDay = 24 * 3600 * Clock::TicksPerSecond;
    const int64_t seconds =
        std::max<int64_t>(TelemetryState::NowUnix() - TelemetryState::AppInstallUnixSeconds(), 0);
    if (isTestMode)
        return int32_t(seconds / SecondsOfTestDay);
    const int64_t now = Clock::UtcTicks();
    const int64_t today = Clock::ToLocal(now) / TicksOfDay;
    const int64_t installed = Clock::ToLocal(now - seconds * Clock::TicksPerSecond) / TicksOfDay;
    return int32_t(std::max<int64_t>(today - installed, 0));
}

void Milestones::StartAnew()
{
    isBaselineChecked = false;
    isTestMode = false;
}
