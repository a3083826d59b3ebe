// What the publisher may set from afar, each value with what holds where none can be read.
#include "engine/core/Log.h"
#include "engine/prefs/Prefs.h"
#include "packages/cloud/RemoteConfig.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/FirebaseDispatch.h"
#include "startup/QorPlayerPref.h"

#include <fmt/format.h>

#include <limits>
#include <stdexcept>

using Key = FirebaseDispatch::RemoteConfigKey;

// Fills value in either case and is true for a source other than None, not for the server alone.
// Code that must know whether the publisher set a value compares the source with Source::Server
// itself.
bool FirebaseDispatch::TryGetValue(std::string_view key, RemoteConfig::Value& value)
{
    value = RemoteConfig::Get(key);
    return value.source != RemoteConfig::Source::None;
}

// Shared by the typed getters, which pass the conversion as a member pointer. A missing value
// gives the fallback, and so does one whose conversion throws, so a text that cannot be read as
// the wanted type does not reach the caller as an exception.
template <class T>
static T Read(std::string_view key, T fallback, T (RemoteConfig::Value::*as)() const)
{
    try {
        RemoteConfig::Value value;
        return FirebaseDispatch::TryGetValue(key, value) ? (value.*as)() : fallback;
    } catch (const std::exception&) {
        return fallback;
    }
}

bool FirebaseDispatch::GetBool(std::string_view key, bool fallback)
{
    return Read(key, fallback, &RemoteConfig::Value::AsBool);
}

double FirebaseDispatch::GetDouble(std::string_view key, double fallback)
{
    return Read(key, fallback, &RemoteConfig::Value::AsDouble);
}

int64_t FirebaseDispatch::GetLong(std::string_view key, int64_t fallback)
{
    return Read(key, fallback, &RemoteConfig::Value::AsLong);
}

// The text is returned as it is, without a conversion, so Read is not needed.
std::string FirebaseDispatch::GetString(std::string_view key, const std::string& fallback)
{
    RemoteConfig::Value value;
    return TryGetValue(key, value) ? value.text : fallback;
}

// --- one by one --------------------------------------------------------------------------------------------

bool FirebaseDispatch::GetLogCrashlyticsException() const
{
    return GetBool(Key::LogCrashlyticsException, true);
}

double FirebaseDispatch::GetInterstitialCooldownInSec() const
{
    return GetDouble(Key::InsterstitialCooldownInSec, 300);
}

bool FirebaseDispatch::GetGadsmeAdsOn() const
{
    return GetBool(Key::GadsmeAdsOn, false);
}

float FirebaseDispatch::GetAdmobBalancer() const
{
    return float(GetDouble(Key::AdmobBalancer, 1));
}

float FirebaseDispatch::GetXpMultiplier() const
{
    return float(GetDouble(Key::XpMultiplier, 1));
}

// A switch held as a number: exactly 1 is on, and 0 or 2 is off. With no value it is on, unlike
// EnableProfitRegression, which is then off.
bool FirebaseDispatch::GetUnlockAllParkings() const
{
    return GetLong(Key::UnlockAllParkings, 1) == 1;
}

int32_t FirebaseDispatch::GetGemRewardOption() const
{
    return int32_t(GetLong(Key::GemRewardOption, 0));
}

bool FirebaseDispatch::GetEnableSaveCarPosition() const
{
    return GetLong(Key::EnableSaveCarPosition, 1) == 1;
}

bool FirebaseDispatch::GetEnableProfitRegression() const
{
    return GetLong(Key::EnableProfitRegression, 0) == 1;
}

float FirebaseDispatch::GetTiersMultiplier() const
{
    return float(GetDouble(Key::TiersMultiplier, 1));
}

// Just a value from the server can turn telemetry off; one from another source is ignored and the
// answer is true. fromConsole tells the caller whether the answer was really read from the server.
bool FirebaseDispatch::GetTelemetryEnabled(bool& fromConsole) const
{
    fromConsole = false;
    const RemoteConfig::Value value = RemoteConfig::Get(Key::TelemetryEnabled);
    if (value.source != RemoteConfig::Source::Server)
        return true;
    try {
        // Converted before fromConsole is set: if AsBool throws, the answer is true and
        // fromConsole stays false.
        const bool isEnabled = value.AsBool();
        fromConsole = true;
        return isEnabled;
    } catch (const std::exception&) {
        return true;
    }
}

bool FirebaseDispatch::GetTelemetryEnabled() const
{
    bool fromConsole = false;
    return GetTelemetryEnabled(fromConsole);
}

// The two results are independent: a variant from another source than the server is still
// returned, with fromConsole false. With no value at all the answer is "v1".
std::string FirebaseDispatch::GetEconVariant(bool& fromConsole) const
{
    fromConsole = RemoteConfig::Get(Key::EconVariant).source == RemoteConfig::Source::Server;
    return GetString(Key::EconVariant, "v1");
}

bool FirebaseDispatch::GetEconKillSwitch() const
{
    return GetBool(Key::EconKillSwitch, false);
}

int32_t FirebaseDispatch::GetEconV2MinBuild() const
{
    return int32_t(GetLong(Key::EconV2MinBuild, 0));
}

// --- what a player starts with -----------------------------------------------------------------------------

namespace {

// Ties a remote key to the balance it sets, to the labels for telemetry and to doneKey, whose
// presence in the preferences closes the value for good.
struct StartValue {
    const char *key, *doneKey;
    Stored<int32_t> balance;
    const char *currency, *item;
};
// Both ApplyRemoteStartValues and CloseRemoteStartValues walk this table, so a new row is applied
// and closed without other changes.
constexpr StartValue StartValues[] = {
    {Key::StartingMoney, "StartingMoneyComplete", QorPlayerPref::Money, "coins", "starting_money"},
    {Key::StartingGems, "StartingGemsComplete", QorPlayerPref::Gems, "gems", "starting_gems"},
};

// Replaces the balance and does not add to it: a server value of 5000 turns 36000 into 5000. That
// is why it may happen once at most, and why telemetry gets the same number as amount and as
// balance.
void Apply(const StartValue& start)
{
    const RemoteConfig::Value value = RemoteConfig::Get(start.key);
    if (value.source != RemoteConfig::Source::Server || Prefs::Has(start.doneKey))
        return;
    // Marked before the amount is read, so a bad value is used up as well: -5 throws below, the
    // balance stays, and the value is not tried again.
    Prefs::SetInt(start.doneKey, 1);
    const int64_t amount = value.AsLong();
    // Checked while still 64 bits wide; 3000000000 is above the int32_t limit of 2147483647 and
    // would become another number in the cast.
    if (amount < 0 || amount > std::numeric_limits<int32_t>::max())
        throw std::out_of_range(fmt::format("{} is no amount: {}", start.key, amount));
    start.balance.Set(int32_t(amount));
    Telemetry::EconomyTxn(start.currency, "source", int32_t(amount), int32_t(amount),
                          {.category = "remote_config", .item = start.item});
}

}

// A std::exception ends here, so the launch goes on to load the game. It also ends the loop: the
// rows after the one that threw are not tried in this call.
void FirebaseDispatch::ApplyRemoteStartValues()
{
    try {
        for (const StartValue& start : StartValues)
            Apply(start);
    } catch (const std::exception& exception) {
        Log::Error("Applying remote start values failed: {}", exception.what());
    }
}

// Sets the done keys whether or not a value was applied; from then on Apply returns before it
// touches a balance.
void FirebaseDispatch::CloseRemoteStartValues()
{
    for (const StartValue& start : StartValues)
        Prefs::SetInt(start.doneKey, 1);
}
