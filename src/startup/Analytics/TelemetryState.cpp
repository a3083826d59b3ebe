/*
 * Keeps what the telemetry must remember between runs. Most of it lies in Prefs under keys of its
 * own, while the facts about a car are stored with that car through OwnedCar. A milestone that is
 * sent is first marked as sending, together with its extras and an entry in a list, and becomes
 * done when MilestoneSent is called; the list shows after a restart which ones are still under
 * way. Some setters save Prefs at once, and others only set the value and leave the saving to a
 * later call.
 */
#include "startup/Analytics/TelemetryState.h"

#include "base/NumberText.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/prefs/Prefs.h"
#include "packages/device/Device.h"
#include "state/cars/OwnedCar.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <exception>
#include <optional>

namespace {

// Values are stored on devices under these names, so changing one makes the value that was kept
// under it unreachable.
constexpr std::string_view PlaySecondsKey = "tlm_play_s";
constexpr std::string_view InstallKey = "tlm_install_ts";
constexpr std::string_view AppInstallKey = "tlm_app_install_ts";
constexpr std::string_view LastLevelKey = "tlm_last_level";
constexpr std::string_view PurchaseCountKey = "tlm_iap_count";
constexpr std::string_view TransactionsKey = "tlm_iap_tx";
constexpr std::string_view SendingKey = "tlm_ms_sending";
constexpr std::string_view AdRevenueKey = "tlm_ad_rev_usd";
constexpr std::string_view InstallVersionKey = "tlm_install_version";

// These keys share a prefix with SendingKey and ExtrasKey, so a milestone must not be called
// "sending" or begin with "x_", or its state would land on another entry.
std::string StateKey(std::string_view milestone)
{
    return fmt::format("tlm_ms_{}", milestone);
}

std::string ExtrasKey(std::string_view milestone)
{
    return fmt::format("tlm_ms_x_{}", milestone);
}

// Leaves out empty parts, so "a||b|" gives a and b, and an empty text gives an empty list.
std::vector<std::string> Split(std::string_view text)
{
    std::vector<std::string> parts;
    while (!text.empty()) {
        // After the last separator find returns npos, and the limit turns that into the rest of
        // the text.
        const size_t end = std::min(text.find('|'), text.size());
        if (end > 0)
            parts.emplace_back(text.substr(0, end));
        // The last part has no separator behind it, so end + 1 would reach past the text without
        // the limit.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

void StoreText(std::string_view key, std::string_view text)
{
    Prefs::SetText(key, text);
    Prefs::Save();
}

}

int64_t TelemetryState::NowUnix()
{
    constexpr int64_t SecondsUntil1970 = 62'135'596'800; // since the year 1
    return Clock::UtcTicks() / Clock::TicksPerSecond - SecondsUntil1970;
}

// True on the first call for a key and false from then on. The mark is saved before the caller
// acts, so what follows is not repeated after a restart, even if it failed.
bool TelemetryState::Once(std::string_view key)
{
    const std::string stored = fmt::format("tlm_once_{}", key);
    if (Prefs::GetInt(stored) == 1)
        return false;
    Prefs::SetInt(stored, 1);
    Prefs::Save();
    return true;
}

// The first call fixes the time, and later calls return the same one. Text that cannot be read as
// a number is treated as missing and replaced.
int64_t TelemetryState::InstallUnixSeconds()
{
    if (const std::optional<int64_t> stored = TextToInt64(Prefs::GetText(InstallKey)))
        return *stored;
    const int64_t now = NowUnix();
    StoreText(InstallKey, std::to_string(now));
    return now;
}

// Prefers the device's own time of installation. If asking for it fails or gives nothing above 0,
// the time from InstallUnixSeconds is used. Either result is stored, so the device is not asked
// again.
int64_t TelemetryState::AppInstallUnixSeconds()
{
    if (const std::optional<int64_t> stored = TextToInt64(Prefs::GetText(AppInstallKey)))
        return *stored;
    int64_t installed = 0;
    try {
        installed = Device::FirstInstallSeconds();
    } catch (const std::exception& exception) {
        Log::Warning("[Telemetry] firstInstallTime: {}", exception.what());
    }
    if (installed <= 0)
        installed = InstallUnixSeconds();
    StoreText(AppInstallKey, std::to_string(installed));
    return installed;
}

int32_t TelemetryState::LastLevelLogged()
{
    // The -1 sets "never logged" apart from level 0, and LevelReached relies on that to stay
    // silent the first time.
    return Prefs::GetInt(LastLevelKey, -1);
}

void TelemetryState::SetLastLevelLogged(int32_t level)
{
    Prefs::SetInt(LastLevelKey, level);
    Prefs::Save();
}

float TelemetryState::PlaySeconds()
{
    return Prefs::GetFloat(PlaySecondsKey);
}

void TelemetryState::SetPlaySeconds(float seconds)
{
    Prefs::SetFloat(PlaySecondsKey, seconds);
}

int32_t TelemetryState::PurchaseCount()
{
    return Prefs::GetInt(PurchaseCountKey);
}

void TelemetryState::SetPurchaseCount(int32_t count)
{
    Prefs::SetInt(PurchaseCountKey, count);
}

std::string TelemetryState::InstallVersion()
{
    return Prefs::GetText(InstallVersionKey);
}

void TelemetryState::SetInstallVersion(std::string_view version)
{
    StoreText(InstallVersionKey, version);
}

double TelemetryState::AdRevenueUsd()
{
    // A missing or unreadable text counts as no revenue.
    return TextToNumber(Prefs::GetText(AdRevenueKey)).value_or(0);
}

void TelemetryState::SetAdRevenueUsd(double dollars)
{
    Prefs::SetText(AdRevenueKey, NumberToText(dollars));
}

// --- cars --------------------------------------------------------------------------------------------------

void TelemetryState::SetCarAcquired(std::string_view carKey)
{
    OwnedCar(carKey).Set(CarKeys::AcquiredAt, std::to_string(NowUnix()));
}

int32_t TelemetryState::CarHoldMinutes(std::string_view carKey)
{
    const std::optional<int64_t> acquired = TextToInt64(OwnedCar(carKey).Get(CarKeys::AcquiredAt));
    // Whole minutes, so 59 seconds give 0. A clock that was set back gives 0 and no negative time,
    // while -1 means that the car has no stored time.
    return acquired ? int32_t(std::max<int64_t>(NowUnix() - *acquired, 0) / 60) : -1;
}

// Adds to the sum stored with the car. Amounts of zero or below are ignored, so the sum never
// shrinks here.
void TelemetryState::AddCarSpend(std::string_view carKey, int32_t coins)
{
    if (coins > 0)
        OwnedCar(carKey).Set(CarKeys::SpentOnServices, CarSpend(carKey) + coins);
}

int32_t TelemetryState::CarSpend(std::string_view carKey)
{
    return OwnedCar(carKey).Get(CarKeys::SpentOnServices);
}

void TelemetryState::ForgetCar(std::string_view carKey)
{
    OwnedCar car(carKey);
    car.Delete(CarKeys::AcquiredAt);
    car.Delete(CarKeys::SpentOnServices);
}

// --- purchases and offers ----------------------------------------------------------------------------------

bool TelemetryState::RememberTransaction(const std::string& transactionId)
{
    constexpr size_t MaxTransactions = 50;
    // Without an id there is nothing to compare, so such a purchase counts as new each time and is
    // not stored.
    if (transactionId.empty())
        return true;
    std::vector<std::string> known = Split(Prefs::GetText(TransactionsKey));
    if (std::ranges::count(known, transactionId) > 0)
        return false;
    known.push_back(transactionId);
    // New ids are added at the end, so the oldest are cut from the front: with 51 known, the first
    // goes. An id that has dropped out would count as new again.
    if (known.size() > MaxTransactions)
        known.erase(known.begin(), known.end() - MaxTransactions);
    StoreText(TransactionsKey, fmt::format("{}", fmt::join(known, "|")));
    return true;
}

// Returns the count with this showing included, so the first one gives 1.
int32_t TelemetryState::IncrementOfferSeen(std::string_view offerId)
{
    const std::string key = fmt::format("tlm_offer_seen_{}", offerId);
    const int32_t count = Prefs::GetInt(key) + 1;
    Prefs::SetInt(key, count);
    return count;
}

// --- milestones --------------------------------------------------------------------------------------------

TelemetryState::Milestone TelemetryState::MilestoneState(std::string_view key)
{
    return Milestone(Prefs::GetInt(StateKey(key)));
}

// State, extras and list are set before the one save at the end. A key that is sent again gets its
// new extras but no second entry in the list.
void TelemetryState::MilestoneSending(const std::string& key, std::string_view extras)
{
    Prefs::SetInt(StateKey(key), int32_t(Milestone::Sending));
    Prefs::SetText(ExtrasKey(key), extras);
    std::vector<std::string> sending = SendingMilestones();
    if (std::ranges::count(sending, key) == 0) {
        sending.push_back(key);
        Prefs::SetText(SendingKey, fmt::format("{}", fmt::join(sending, "|")));
    }
    Prefs::Save();
}

void TelemetryState::MilestoneSent(const std::string& key)
{
    // Used here for the state alone, since it marks the key as done. The extras and the list entry
    // are no longer needed after that and are removed below.
    MilestoneSkipped(key);
    Prefs::Delete(ExtrasKey(key));
    std::vector<std::string> sending = SendingMilestones();
    if (std::erase(sending, key) > 0)
        Prefs::SetText(SendingKey, fmt::format("{}", fmt::join(sending, "|")));
    Prefs::Save();
}

void TelemetryState::MilestoneSkipped(std::string_view key)
{
    Prefs::SetInt(StateKey(key), int32_t(Milestone::Done));
}

std::string TelemetryState::MilestoneExtras(std::string_view key)
{
    return Prefs::GetText(ExtrasKey(key));
}

std::vector<std::string> TelemetryState::SendingMilestones()
{
    // Some keys hold the separator themselves, before a number: "ad_revenue_milestone|0.005".
    std::vector<std::string> keys;
    // Split takes such a key apart, and a part that begins with a digit is joined to the one
    // before it. "a|ad_revenue_milestone|0.005" gives two keys, not three. A key must therefore
    // not begin with a digit itself. Split returns no empty parts, so front() has a character to
    // read.
    for (std::string& part : Split(Prefs::GetText(SendingKey))) {
        if (!keys.empty() && part.front() >= '0' && part.front() <= '9')
            keys.back() += "|" + part;
        else
            keys.push_back(std::move(part));
    }
    return keys;
}
