#include "startup/FirebaseDispatch.h"

#include "base/NumberText.h"
#include "engine/core/Log.h"

FirebaseDispatch& FirebaseDispatch::Instance()
{
    static FirebaseDispatch instance;
    return instance;
}

std::string FirebaseDispatch::GetEconVariant(bool& fromConsole) const
{
    const auto found = received.find("econ_variant");
    fromConsole = found != received.end();
    return fromConsole ? found->second : "v1";
}

int32_t FirebaseDispatch::GetEconV2MinBuild() const
{
    return Number("econ_v2_min_build", 0);
}

bool FirebaseDispatch::GetEconKillSwitch() const
{
    const auto found = received.find("econ_kill_switch");
    return found != received.end() && found->second == "true";
}

bool FirebaseDispatch::GetEnableProfitRegression() const
{
    return Number("enableProfitRegression", 0) == 1;
}

float FirebaseDispatch::GetTiersMultiplier() const
{
    return Multiplier("TiersMultiplier");
}

float FirebaseDispatch::GetXpMultiplier() const
{
    return Multiplier("XpMultiplier");
}

int32_t FirebaseDispatch::GetGemRewardOption() const
{
    return Number("GemRewardOption", 0);
}

bool FirebaseDispatch::GetUnlockAllParkings() const
{
    return Number("UnlockAllParkings", 1) == 1;
}

bool FirebaseDispatch::GetEnableSaveCarPosition() const
{
    return Number("enableSaveCarPosition", 1) == 1;
}

double FirebaseDispatch::GetInterstitialCooldownInSec() const
{
    const auto found = received.find("interstitial_cooldown_in_sec");
    return found == received.end() ? 300 : TextToNumber(found->second).value_or(300);
}

void FirebaseDispatch::LogEvent(std::string_view name)
{
    Log::Info("event {}", name);
}

void FirebaseDispatch::Receive(std::string_view key, std::string_view value)
{
    received.insert_or_assign(std::string(key), std::string(value));
}

int32_t FirebaseDispatch::Number(std::string_view key, int32_t fallback) const
{
    const auto found = received.find(key);
    return found == received.end() ? fallback : TextToInt32(found->second).value_or(fallback);
}

float FirebaseDispatch::Multiplier(std::string_view key) const
{
    const auto found = received.find(key);
    return found == received.end() ? 1 : float(TextToNumber(found->second).value_or(1));
}
