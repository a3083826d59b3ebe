/*
 * Keeps three job slots in Prefs, each under its own key with the suffixes _kind, _base, _finished
 * and _donelog. Refresh compares the saved hour with the clock; in a new hour it first pays what
 * was finished, then draws and offers new jobs. Progress isn't counted here: a job is done when
 * the counter of its deed has risen above the base saved at the offer. Tasks calls Refresh before
 * it builds the list, so what it returns belongs to the current hour.
 */
#include "meta/HourlyMissionsV2.h"

#include "economy/MarketV2.h"
#include "economy/SeededRandom.h"
#include "engine/core/Clock.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "meta/Deeds.h"
#include "meta/TasksV2.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AdvancedGameManager.h"
#include "state/NamesV2.h"
#include "state/Progress.h"
#include "ui/Utils.h"
#include "ui/notifications/NotificationBand.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <optional>

using Economy::MarketLocation;
using Hearthforge::AdvancedGameManager;

namespace {

constexpr int Slots = 3;
constexpr std::string_view HourKey = "v2hourly_hour";

// The deed names the counter that is measured. A market is set only for the jobs that ask for a
// purchase at a certain place.
struct Job {
    const char* name;
    const char* text;
    const char* hint;
    std::string_view deed;
    int32_t coins;
    std::optional<MarketLocation> market = {};
};
constexpr const char* BuyText = "Pick up a car from {0}";
constexpr const char* BuyHint = "Take the bus to that market and buy any car there.";
// A job is saved as its index in this table, and the draw picks by index too. Reordering the
// entries would turn a running job into another one, measured against a base taken from the wrong
// counter.
constexpr Job Pool[] = {
    {"Service", "Get a car serviced", "Take any of your cars to Auto Repair and have the mechanic fix it.",
     CountersV2::Repairs, 400},
    {"Buy", BuyText, BuyHint, CountersV2::BuysMain, 800, MarketLocation::Main},
    {"Buy", BuyText, BuyHint, CountersV2::BuysScrapyard, 800, MarketLocation::Scrapyard},
    {"Refuel", "Fill up a car's tank", "Drive one of your cars to the gas station and refuel it.",
     CountersV2::Refuels, 800},
    {"Repair", "Fix up a car", "Repair any of your cars at Auto Repair.", CountersV2::Repairs, 1200},
    {"Repaint", "Give a car a new paint job", "Take one of your cars to Car Painting and paint it.",
     CountersV2::Paints, 1200},
    {"Sell", "Close a sale", "Put a car on sale at the office and sell it to a client.", Deeds::CarSold,
     1200},
};

std::string KeyOf(int slot)
{
    return fmt::format("v2hourly_{}", slot);
}

const Job& JobOf(std::string_view key)
{
    const int32_t kind = Prefs::GetInt(fmt::format("{}_kind", key));
    // An index outside the table is clamped to its nearest end, so a damaged save still gives a
    // job.
    return Pool[std::clamp(kind, 0, int32_t(std::size(Pool)) - 1)];
}

std::string TextOf(const Job& job)
{
    if (job.market)
        return Texts::Fill(Texts::Get("V2_BuyAtMarket", job.text), NamesV2::Market(int32_t(*job.market)));
    return Texts::Get(fmt::format("V2_Job_{}", job.name), job.text);
}

void Tell(const char* action, int slot)
{
    Telemetry::EconV2Action(action, {.detail = HourlyMissionsV2::KindName(KeyOf(slot)), .n = slot + 1});
}

// Nobody is asked to buy a car where he isn't let in yet.
bool IsOpen(const Job& job)
{
    return job.market != MarketLocation::Scrapyard || Progress::CanScrap.Get() != 0;
}

std::array<int32_t, Slots> DrawJobs(int64_t hour)
{
    // The hour is the seed, so the same hour gives the same sequence of draws everywhere. A player
    // without the scrapyard skips that job and goes on in the sequence: draws of 2, 4, 2, 0 give
    // him 4 and 0 so far, while others get 2, 4 and 0.
    Economy::SeededRandom random(uint64_t(hour % INT32_MAX));
    std::array<int32_t, Slots> jobs{};
    for (int slot = 0; slot < Slots;) {
        const int32_t job = random.Range(0, int32_t(std::size(Pool)) - 1);
        // Only the slots already filled are searched. The rest of the array still holds zeros,
        // which would make job 0 look taken. A rejected draw leaves the slot as it is and draws
        // again; six jobs are open even without the scrapyard, so three different ones can be
        // found.
        if (IsOpen(Pool[job]) && std::find(jobs.begin(), jobs.begin() + slot, job) == jobs.begin() + slot)
            jobs[size_t(slot++)] = job;
    }
    return jobs;
}

void Offer(int slot, int32_t job)
{
    const std::string key = KeyOf(slot);
    // The kind must be saved first, since JobOf reads it back in the next line to find the right
    // counter. With 5 cars sold so far the base is 5, and the sixth sale completes the job.
    Prefs::SetInt(key + "_kind", job);
    Prefs::SetInt(key + "_base", Deeds::Done(JobOf(key).deed));
    Prefs::SetInt(key + "_finished", 0);
    Prefs::Delete(key + "_donelog");
    Tell("job_offered", slot);
}

// How much of it is done stands under the job's key, where the list looks.
void Measure(int slot)
{
    const std::string key = KeyOf(slot);
    const int32_t done = Deeds::Done(JobOf(key).deed), base = Prefs::GetInt(key + "_base");
    // With a base of 9 and only 4 done he would need six more deeds; lowered to 4, the next one
    // counts.
    if (base > done) // in a damaged save: he could never do it
        Prefs::SetInt(key + "_base", done);
    const bool isDone = done > base;
    Prefs::SetInt(key, isDone);
    // Measure runs at each Refresh, so this mark keeps the report to one per offer. Offer deletes
    // it again.
    if (!isDone || Prefs::Has(key + "_donelog"))
        return;
    Prefs::SetInt(key + "_donelog", 1);
    Tell("job_done", slot);
}

// It was done in its hour: whoever didn't open the list in time loses nothing.
int32_t PayIfForgotten(int slot)
{
    const std::string key = KeyOf(slot);
    // Before the very first offer the slot holds no job.
    if (!Prefs::Has(key + "_kind"))
        return 0;
    Measure(slot); // the game may have ended right after the deed
    if (Prefs::GetInt(key) != 1 || Prefs::GetInt(key + "_finished") != 0)
        return 0;
    const int32_t coins = JobOf(key).coins;
    // Nothing here marks the job as paid. That is left to Offer, which replaces the job in the
    // same change, so this must not be called without new offers after it.
    AdvancedGameManager::Get(CollactableType::Money, coins, {"mission", key});
    Telemetry::MissionClaimed(
        {.task = key, .tier = 1, .reward = coins, .currency = "coins", .kind = TasksV2::KindOf(key)});
    return coins;
}

// The hour may be months ago.
void PayForgotten()
{
    int32_t coins = 0;
    for (int slot = 0; slot < Slots; ++slot)
        coins += PayIfForgotten(slot);
    if (coins > 0)
        NotificationBand::ShowAfterPopups(
            Texts::Fill(Texts::GetOrTerm("Jobs that you finished: +{0}"), Utils::FormatPrice(coins, false)),
            NotificationKind::Ok);
}

}

int64_t HourlyMissionsV2::HourNow()
{
    // The ticks count from the year 1, and 737,424 days lie between that and 2020. In UTC the time
    // zone plays no part: 90 minutes after the start it is hour 1.
    constexpr int64_t Hour = 3600 * Clock::TicksPerSecond, Start = 737'424LL * 24 * Hour; // 2020-01-01
    return (Clock::UtcTicks() - Start) / Hour;
}

bool HourlyMissionsV2::Refresh()
{
    const int64_t hour = HourNow();
    // Any hour other than the saved one counts as new, whether later or earlier.
    const bool isNew = Prefs::GetText(HourKey) != fmt::to_string(hour);
    if (isNew) {
        // The payment, the new hour and the new offers belong together, so they are kept as one
        // change or not at all.
        AllOrNothing change;
        // This has to come before the offers, which overwrite the kind and base that the old jobs
        // are measured by.
        PayForgotten();
        Prefs::SetText(HourKey, fmt::to_string(hour));
        for (int slot = 0; const int32_t job : DrawJobs(hour))
            Offer(slot++, job);
        change.Keep();
    }
    for (int slot = 0; slot < Slots; ++slot)
        Measure(slot);
    return isNew;
}

std::vector<TaskInfo> HourlyMissionsV2::Tasks()
{
    Refresh();
    std::vector<TaskInfo> tasks;
    for (int slot = 0; slot < Slots; ++slot) {
        const std::string key = KeyOf(slot);
        const Job& job = JobOf(key);
        tasks.push_back({.TaskName = key,
                         .TaskDescription = TextOf(job),
                         .Hint = Texts::Get(fmt::format("V2_JobHint_{}", job.name), job.hint),
                         .Target1 = 1,
                         .Target1Reward = job.coins,
                         .Target2Reward = 0,
                         .Target3Reward = 0});
    }
    return tasks;
}

bool HourlyMissionsV2::Has(std::string_view key)
{
    return key.starts_with("v2hourly_");
}

std::string HourlyMissionsV2::KindName(std::string_view key)
{
    const Job& job = JobOf(key);
    std::string name = job.name;
    // Setting bit 32 makes an ASCII capital small ('B', 66, becomes 'b', 98) and leaves small
    // letters alone. It suits only names made of letters, as those in the pool are.
    std::ranges::transform(name, name.begin(), [](char letter) { return char(letter | 32); });
    return job.market ? fmt::format("{}_{}", name, Economy::MarketV2::MarketKey(*job.market)) : name;
}
