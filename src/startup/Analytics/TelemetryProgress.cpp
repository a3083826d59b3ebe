// How far the player has come.
#include "engine/core/Clock.h"
#include "engine/prefs/Prefs.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/Analytics/TelemetryCore.h"

#include <fmt/format.h>

#include <utility>

// Each thing is reported once for a save.
static bool IsFirst(std::string_view thing)
{
    const std::string key = fmt::format("tlm_once_{}", thing);
    if (Prefs::Has(key))
        return false;
    Prefs::SetInt(key, 1);
    return true;
}

void Telemetry::FeatureUnlocked(std::string_view feature, std::string_view method, int32_t cost,
                                std::string_view onceKey)
{
    if (!IsFirst(fmt::format("feature_{}", onceKey.empty() ? feature : onceKey)))
        return;
    TelemetryCore::Event("feature_unlocked")
        .Add("feature", feature)
        .Add("method", method)
        .Add("cost", cost)
        .Send();
}

void Telemetry::OnboardingStep(std::string_view step)
{
    if (IsFirst(fmt::format("onboarding_{}", step)))
        TelemetryCore::Event("onboarding_step").Add("step", step).Send();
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

void Telemetry::LevelReached(int32_t level, int32_t experience, int32_t coins, int32_t gems)
{
    const int32_t reported = Prefs::GetInt("tlm_level", -1);
    if (level <= reported)
        return;
    Prefs::SetInt("tlm_level", level);
    for (int32_t reached = reported + 1; reported >= 0 && reached <= level; ++reached)
        TelemetryCore::Event("level_up")
            .Add("level", reached)
            .Add("xp_total", experience)
            .Add("coins", coins)
            .Add("gems", gems)
            .Send();
}

void Telemetry::SetDealerLevel(int32_t level)
{
    TelemetryCore::Event("user_property").Add("dealer_lvl", level).Send();
}

void Telemetry::GameplayLoaded()
{
    TelemetryCore::Event("gameplay_loaded").Send();
}

void Telemetry::SessionSnapshot(const Snapshot& snapshot)
{
    static bool isSent = false;
    if (std::exchange(isSent, true))
        return;
    TelemetryCore::Event("session_snapshot")
        .Add("coins", snapshot.coins)
        .Add("gems", snapshot.gems)
        .Add("xp_total", snapshot.experience)
        .Add("cars_owned", snapshot.carsOwned)
        .Add("capacity", snapshot.capacity)
        .Add("dealer_lvl", snapshot.dealershipLevel)
        .Add("house_lvl", snapshot.houseLevel)
        .Add("free_passes", snapshot.freePasses)
        .Add("tax_days", snapshot.taxDays)
        .Add("skills", snapshot.skills)
        .Add("missions_claimable", snapshot.claimableMissions)
        .Send();
}

namespace {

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
