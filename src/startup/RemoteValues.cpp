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

namespace {

template <class T>
T Read(std::string_view key, T fallback, T (RemoteConfig::Value::*as)() const)
{
    try {
        const RemoteConfig::Value value = RemoteConfig::Get(key);
        return value.source == RemoteConfig::Source::None ? fallback : (value.*as)();
    } catch (const std::exception&) {
        return fallback;
    }
}

bool GetBool(std::string_view key, bool fallback)
{
    return Read(key, fallback, &RemoteConfig::Value::AsBool);
}

double GetDouble(std::string_view key, double fallback)
{
    return Read(key, fallback, &RemoteConfig::Value::AsDouble);
}

int64_t GetLong(std::string_view key, int64_t fallback)
{
    return Read(key, fallback, &RemoteConfig::Value::AsLong);
}

}

bool FirebaseDispatch::GetLogCrashlyticsException() const
{
    return GetBool("log_crashlytics_exception", true);
}

double FirebaseDispatch::GetInterstitialCooldownInSec() const
{
    return GetDouble("interstitial_cooldown_in_sec", 300);
}

bool FirebaseDispatch::GetGadsmeAdsOn() const
{
    return GetBool("gadsme_ads_on", false);
}

float FirebaseDispatch::GetAdmobBalancer() const
{
    return float(GetDouble("admob_balancer", 1));
}

float FirebaseDispatch::GetXpMultiplier() const
{
    return float(GetDouble("XpMultiplier", 1));
}

bool FirebaseDispatch::GetUnlockAllParkings() const
{
    return GetLong("UnlockAllParkings", 1) == 1;
}

int32_t FirebaseDispatch::GetGemRewardOption() const
{
    return int32_t(GetLong("GemRewardOption", 0));
}

bool FirebaseDispatch::GetEnableSaveCarPosition() const
{
    return GetLong("enableSaveCarPosition", 1) == 1;
}

bool FirebaseDispatch::GetEnableProfitRegression() const
{
    return GetLong("enableProfitRegression", 0) == 1;
}

float FirebaseDispatch::GetTiersMultiplier() const
{
    return float(GetDouble("TiersMultiplier", 1));
}

bool FirebaseDispatch::GetTelemetryEnabled(bool& fromConsole) const
{
    fromConsole = false;
    const RemoteConfig::Value value = RemoteConfig::Get("telemetry_enabled");
    if (value.source != RemoteConfig::Source::Server)
        return true;
    try {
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

std::string FirebaseDispatch::GetEconVariant(bool& fromConsole) const
{
    const RemoteConfig::Value value = RemoteConfig::Get("econ_variant");
    fromConsole = value.source == RemoteConfig::Source::Server;
    return value.source == RemoteConfig::Source::None ? "v1" : value.text;
}

bool FirebaseDispatch::GetEconKillSwitch() const
{
    return GetBool("econ_kill_switch", false);
}

int32_t FirebaseDispatch::GetEconV2MinBuild() const
{
    return int32_t(GetLong("econ_v2_min_build", 0));
}

// --- what a player starts with -----------------------------------------------------------------------------

namespace {

struct StartValue {
    const char *key, *doneKey;
    std::string_view balanceKey;
    const char *currency, *item;
};
constexpr StartValue StartValues[] = {
    {"StartingMoney", "StartingMoneyComplete", QorPlayerPref::MONEY, "coins", "starting_money"},
    {"StartingGems", "StartingGemsComplete", QorPlayerPref::GEMS, "gems", "starting_gems"},
};

void Apply(const StartValue& start)
{
    const RemoteConfig::Value value = RemoteConfig::Get(start.key);
    if (value.source != RemoteConfig::Source::Server || Prefs::Has(start.doneKey))
        return;
    Prefs::SetInt(start.doneKey, 1);
    const int64_t amount = value.AsLong();
    if (amount < 0 || amount > std::numeric_limits<int32_t>::max())
        throw std::out_of_range(fmt::format("{} is no amount: {}", start.key, amount));
    Prefs::SetInt(start.balanceKey, int32_t(amount));
    Telemetry::EconomyTxn(start.currency, "source", int32_t(amount), int32_t(amount),
                          {.category = "remote_config", .item = start.item});
}

}

void FirebaseDispatch::ApplyRemoteStartValues()
{
    try {
        for (const StartValue& start : StartValues)
            Apply(start);
    } catch (const std::exception& exception) {
        Log::Error("Applying remote start values failed: {}", exception.what());
    }
}

void FirebaseDispatch::CloseRemoteStartValues()
{
    for (const StartValue& start : StartValues)
        Prefs::SetInt(start.doneKey, 1);
}
