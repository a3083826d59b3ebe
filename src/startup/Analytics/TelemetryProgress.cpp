// How far the player has come.
#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "startup/Analytics/AdRevenue.h"
#include "startup/Analytics/Milestones.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"
#include "startup/Analytics/TelemetryState.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/PlayerStats.h"
#include "state/Progress.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <utility>

// Lets one session_snapshot through until StartAnew clears it. It lives in memory only, so a new
// process starts with it unset.
static bool isSnapshotSent = false;

// The steps share one try block: a standard exception in one of them skips those after it and is
// logged, and the caller carries on.
void Telemetry::SessionStarted()
{
    try {
        Milestones::ReadTestMode();
        Milestones::TakeBaseline();
        Milestones::ResendUnsent();
        CheckDayMilestones();
        RefreshProgressProperties();
    } catch (const std::exception& exception) {
        Log::Warning("[Telemetry] session start: {}", exception.what());
    }
}

// --- milestones --------------------------------------------------------------------------------------------

// Fires all that are reached; they are named by the usual numbers, also where others count.
template <size_t count>
static void FireReached(const char* pattern, double reached, const int32_t (&usual)[count],
                        const int32_t (&test)[count])
{
    // Both arrays have the same length and are matched by position. If usual holds 10 where test
    // holds 2, test mode fires the milestone named with 10 as soon as 2 is reached.
    const auto& counting = Milestones::IsTestMode() ? test : usual;
    // Goes through the whole array without stopping at the newest threshold, so a jump past
    // several fires each of them. Those reached earlier are handed to Fire again on every call.
    for (size_t i = 0; i < count; ++i)
        if (reached >= counting[i])
            Milestones::Fire(fmt::format(fmt::runtime(pattern), usual[i]));
}

// Settles each first-day milestone once its count is reached: it fires up to and including hour
// 24, and after that it is marked as done without being sent. A count reached at hour 23 fires,
// and one reached at hour 25 is closed for good.
static void FireOfFirstDay(int32_t carsSold)
{
    constexpr double HoursOfDay = 24;
    using namespace Milestones;
    for (const int32_t threshold : Sold24hThresholds) {
        // The test number is found through the position in SoldThresholds, so every value in
        // Sold24hThresholds has to be there too. Otherwise the position would lie past the end of
        // the array.
        const auto position = std::ranges::find(SoldThresholds, threshold) - SoldThresholds;
        const int32_t counting = IsTestMode() ? SoldTestThresholds[position] : threshold;
        const std::string key = fmt::format("milestone_sold_{}_24h", threshold);
        // Only an open milestone goes on, so one that is being sent or is done is neither fired
        // nor skipped again.
        if (carsSold < counting || TelemetryState::MilestoneState(key) != TelemetryState::Milestone::Open)
            continue;
        if (HoursSinceInstall() <= HoursOfDay)
            Fire(key);
        else
            TelemetryState::MilestoneSkipped(key);
    }
}

// Called by CarSold at the end of a sale. Standard exceptions stop here, so trouble with
// milestones does not reach the code that sells the car.
void Telemetry::CarsSoldMilestones(int32_t carsSold)
{
    try {
        FireReached("milestone_sold_{}", carsSold, Milestones::SoldThresholds,
                    Milestones::SoldTestThresholds);
        FireOfFirstDay(carsSold);
        RefreshProgressProperties();
    } catch (const std::exception& exception) {
        Log::Warning("[Telemetry] sold milestones: {}", exception.what());
    }
}

void Telemetry::CheckPlaytimeMilestones()
{
    // The stored seconds are a float, so the minutes keep their fraction: 299 seconds are 4.98
    // minutes and do not reach a threshold of 5.
    FireReached("milestone_playtime_{}", TelemetryState::PlaySeconds() / 60, Milestones::PlaytimeThresholds,
                Milestones::PlaytimeTestThresholds);
}

// The day of the install counts as day 1, so day 7 is reached once 6 days have passed. Someone who
// returns late is given all the days up to then, and days_since_install tells the real number.
void Telemetry::CheckDayMilestones()
{
    const int32_t days = Milestones::DaysSinceInstall();
    for (const int32_t day : Milestones::ReturnDays)
        if (days >= day - 1)
            Milestones::Fire(fmt::format("milestone_day_{}", day),
                             {MilestoneExtra::L("days_since_install", days)});
}

void Telemetry::RefreshProgressProperties()
{
    const int32_t sold = PlayerStats::CarsSold();
    // The tests run upwards, so each bound is the last value of its bucket: 20 cars give "5-20"
    // and 21 give "21-60".
    TelemetryCore::SetUserProperty("cars_sold_bucket", sold == 0    ? "0"
                                                       : sold <= 4  ? "1-4"
                                                       : sold <= 20 ? "5-20"
                                                       : sold <= 60 ? "21-60"
                                                                    : "61+");
    const int32_t level = Progress::Level();
    TelemetryCore::SetUserProperty("level_bucket", level <= 2   ? "0-2"
                                                   : level <= 4 ? "3-4"
                                                   : level <= 7 ? "5-7"
                                                   : level < 10 ? "8-9"
                                                                : "10+");
    // The factor is taken out before the bucket is chosen: with a factor of 10, a stored 0.5 is
    // sorted as 0.05.
    TelemetryCore::SetUserProperty(
        "ad_rev_bucket", AdRevenue::Bucket(TelemetryState::AdRevenueUsd() / AdRevenue::TestFactor()));
    // Without a stored version the property is left alone, not set to an empty text.
    if (const std::string version = TelemetryState::InstallVersion(); !version.empty())
        TelemetryCore::SetUserProperty("install_version", version);
}

// --- levels and what they open -----------------------------------------------------------------------------

static void ReportUnlocksV2(int32_t level)
{
    // Pairs the level at which the profile opens a feature with the name it is reported under. The
    // two can differ: highlands goes out as "dockyard_market".
    const auto& unlock = EconomyService::Profile().unlocks;
    const std::pair<int32_t, const char*> features[] = {
        {unlock.orders, "special_requests"},      {unlock.workers, "workers"},
        {unlock.events, "weekly_events"},         {unlock.highlands, "dockyard_market"},
        {unlock.gasStation2, "gas_station_2"},    {unlock.careCenter, "care_center"},
        {unlock.hillScrapyard, "hill_scrapyard"},
    };
    // Looks for an exact match, which is enough because LevelReached calls this for every level it
    // passes. The prefix "v2_" gives these unlocks a once-mark of their own, apart from a report
    // of the same feature without a key.
    for (const auto& [unlockLevel, feature] : features)
        if (unlockLevel == level)
            Telemetry::FeatureUnlocked(feature, "level", 0, fmt::format("v2_{}", feature));
}

// Reports every level between the last one logged and the new one. From 3 to 6 it sends level_up
// for 4, 5 and 6, all with the same experience, coins and gems, since only the present values are
// known. A level that is not higher than the last is ignored.
void Telemetry::LevelReached(int32_t level, int32_t experience, int32_t coins, int32_t gems)
{
    const int32_t last = TelemetryState::LastLevelLogged();
    if (level <= last)
        return;
    // A negative last means that no level was ever logged. Then nothing is reported, and the
    // present level is only stored as the point to count from.
    for (int32_t reached = last + 1; last >= 0 && reached <= level; ++reached) {
        TelemetryCore::Event("level_up")
            .Add("level", reached)
            .Add("xp_total", experience)
            .Add("coins", coins)
            .Add("gems", gems)
            .Add("cars_sold", PlayerStats::CarsSold())
            .Add("play_min", TelemetryCore::PlayMinutes())
            .Send();
        FireReached("milestone_level_{}", reached, Milestones::LevelThresholds,
                    Milestones::LevelTestThresholds);
        if (EconomyService::IsV2())
            ReportUnlocksV2(reached);
    }
    // Stored after the loop, so if a report throws, the next call starts again from the old level.
    TelemetryState::SetLastLevelLogged(level);
    if (last >= 0)
        RefreshProgressProperties();
}

// Reported once per key, across restarts. The key is onceKey, or the feature itself when that is
// empty, so one feature can be reported again under another key. The mark is set before the event
// is sent.
void Telemetry::FeatureUnlocked(std::string_view feature, std::string_view method, int32_t cost,
                                std::string_view onceKey)
{
    if (!TelemetryState::Once(fmt::format("feature_{}", onceKey.empty() ? feature : onceKey)))
        return;
    TelemetryCore::Event("feature_unlocked")
        .Add("feature", feature)
        .Add("method", method)
        .Add("cost", cost)
        .Send();
}

// Sends an event for each upgrade, and hands the milestone to Fire each time with the share of the
// player's money that the upgrade took.
void Telemetry::BuildingUpgrade(std::string_view building, int32_t newLevel, int32_t cost)
{
    TelemetryCore::Event("building_upgrade")
        .Add("building", building)
        .Add("new_level", newLevel)
        .Add("cost", cost)
        .Send();

    constexpr double Digits = 10'000;
    // Adding the cost to what is left gives the balance before the purchase. A cost of 2500 that
    // leaves 5000 means 7500 before.
    const double before = double(cost) + QorPlayerPref::Money.Get(); // it is paid already
    // Rounds to four decimals, so 2500 of 7500 becomes 0.3333. The test avoids a division by zero
    // when the upgrade was free and no money is left.
    const double part = before > 0 ? RoundHalfToEven(cost / before * Digits) / Digits : 0;
    Milestones::Fire("milestone_first_upgrade",
                     {MilestoneExtra::S("building", building), MilestoneExtra::L("new_level", newLevel),
                      MilestoneExtra::D("pct_of_balance", part)});
}

void Telemetry::SetDealerLevel(int32_t level)
{
    TelemetryCore::SetUserProperty("dealer_lvl", std::to_string(level));
}

// --- first steps, tasks and skills -------------------------------------------------------------------------

void Telemetry::OnboardingStep(std::string_view step)
{
    if (TelemetryState::Once(fmt::format("onboarding_{}", step)))
        TelemetryCore::Event("onboarding_step")
            .Add("step", step)
            .Add("sec_since_install", TelemetryState::NowUnix() - TelemetryState::InstallUnixSeconds())
            .Send();
}

// Shares its once-marks with OnboardingStep: a step of the same name is reported by whichever of
// the two comes first, and the other then stays silent.
void Telemetry::TutorialStep(std::string_view step, int32_t tutStep, int32_t secInStep, int32_t fromStep)
{
    if (!TelemetryState::Once(fmt::format("onboarding_{}", step)))
        return;
    TelemetryCore::EventBuilder event("onboarding_step");
    event.Add("step", step)
        .Add("sec_since_install", TelemetryState::NowUnix() - TelemetryState::InstallUnixSeconds())
        .Add("tut_step", tutStep)
        .Add("sec_in_step", secInStep)
        .Add("play_sec", int64_t(TelemetryState::PlaySeconds()));
    // A negative number means that there is no step before this one to name.
    if (fromStep >= 0)
        event.Add("from_step", fromStep);
    event.Send();
}

void Telemetry::MissionClaimed(const Mission& mission)
{
    // The reward is sent in its own currency, and gems repeats it only when that currency is
    // "gems". A reward of 50 coins therefore has gems at 0.
    TelemetryCore::Event("mission_claimed")
        .Add("task", mission.task)
        .Add("tier", mission.tier)
        .Add("gems", mission.currency == "gems" ? mission.reward : 0)
        .Add("reward", mission.reward)
        .Add("currency", mission.currency)
        .Add("kind", mission.kind)
        .Send();
}

void Telemetry::SkillUnlocked(std::string_view skill, int32_t pointsLeft)
{
    TelemetryCore::Event("skill_unlocked").Add("skill", skill).Add("points_left", pointsLeft).Send();
}

void Telemetry::PlayerFainted(std::string_view recovery)
{
    TelemetryCore::Event("player_fainted").Add("recovery", recovery).Send();
}

void Telemetry::HomelessAction(std::string_view action, int32_t amount, int32_t day)
{
    TelemetryCore::Event("homeless_action")
        .Add("action", action)
        .Add("amount", amount)
        .Add("day", day)
        .Send();
}

void Telemetry::SessionSnapshot(const Snapshot& snapshot)
{
    // Tests and sets the flag in one step, so only the first snapshot is sent and later ones are
    // dropped, even if their values differ.
    if (std::exchange(isSnapshotSent, true))
        return;
    TelemetryCore::Event("session_snapshot")
        .Add("coins", snapshot.coins)
        .Add("gems", snapshot.gems)
        .Add("xp_total", snapshot.experience)
        .Add("owned", snapshot.carsOwned)
        .Add("capacity", snapshot.capacity)
        .Add("dealer_lvl", snapshot.dealershipLevel)
        .Add("house_lvl", snapshot.houseLevel)
        .Add("free_passes", snapshot.freePasses)
        .Add("tax_days", snapshot.taxDays)
        .Add("skills", snapshot.skills)
        .Add("missions_claimable", snapshot.claimableMissions)
        .Add("play_min", TelemetryCore::PlayMinutes())
        .Send();
}

// --- small games -------------------------------------------------------------------------------------------

namespace {

// The game now being played, kept so that its end can tell how long it took. There is room for
// one, and a new start replaces a game that never ended.
struct Minigame {
    std::string mode;
    double start = 0; // in real time
};
Minigame minigame;

}

void Telemetry::MinigameStart(std::string_view mode, int32_t carId, std::string_view entry, int32_t bet)
{
    minigame = {std::string(mode), Clock::RealTime()};
    TelemetryCore::Event("minigame_start")
        .Add("mode", mode)
        .Add("car_id", carId)
        .Add("entry", entry)
        .Add("bet", bet)
        .Send();
}

// Clears the running game whatever its mode. The duration is cut to whole seconds, so 12.9 gives
// 12. It is -1 when the mode differs from the one that was started, as it also is for a named mode
// that had no start.
void Telemetry::MinigameEnd(std::string_view mode, std::string_view result, int32_t reward)
{
    const Minigame played = std::exchange(minigame, {});
    TelemetryCore::Event("minigame_end")
        .Add("mode", mode)
        .Add("result", result)
        .Add("reward", reward)
        .Add("dur_s", played.mode == mode ? int32_t(Clock::RealTime() - played.start) : -1)
        .Send();
}

// Forgets what belongs to the running session, so that a new snapshot can be sent and a game begun
// earlier gives no duration.
void Telemetry::StartAnew()
{
    isSnapshotSent = false;
    minigame = {};
    TelemetryCore::StartAnew();
    Milestones::StartAnew();
}
