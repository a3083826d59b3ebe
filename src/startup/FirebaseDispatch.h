// The publisher's cloud, as the game uses it: started once, asked for values that may be set from afar, and
// never in the way. Every value has a default, which holds until a server answers.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Routine.h"

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

namespace RemoteConfig {
struct Value;
}

class FirebaseDispatch {
public:
    // What may be set from afar.
    struct RemoteConfigKey {
        static constexpr const char* LogCrashlyticsException = "log_crashlytics_exception";
        static constexpr const char* InsterstitialCooldownInSec = "interstitial_cooldown_in_sec";
        static constexpr const char* GadsmeAdsOn = "gadsme_ads_on";
        static constexpr const char* AdmobBalancer = "admob_balancer";
        static constexpr const char* XpMultiplier = "XpMultiplier";
        static constexpr const char* StartingMoney = "StartingMoney";
        static constexpr const char* StartingGems = "StartingGems";
        static constexpr const char* UnlockAllParkings = "UnlockAllParkings";
        static constexpr const char* GemRewardOption = "GemRewardOption";
        static constexpr const char* EnableSaveCarPosition = "enableSaveCarPosition";
        static constexpr const char* EnableProfitRegression = "enableProfitRegression";
        static constexpr const char* TiersMultiplier = "TiersMultiplier";
        static constexpr const char* TelemetryEnabled = "telemetry_enabled";
        static constexpr const char* EconVariant = "econ_variant";
        static constexpr const char* EconKillSwitch = "econ_kill_switch";
        static constexpr const char* EconV2MinBuild = "econ_v2_min_build";
    };

    static FirebaseDispatch& Instance();

    void InitFacebook();
    void PrepareApp(); // asks whether the cloud can be used here

    // Waits for that answer, as long as a player may be kept waiting, and starts the services.
    static Routine InitFirebase();
    bool IsInitialized() const { return isInitialized; }

    // Activates what was fetched at an earlier launch, and fetches anew. What comes too late is for the next.
    static Routine FetchDataAsync();
    Event<bool> FetchCompleted;

    // The fallback, where no value is known or it reads as something else. None of these ever throws.
    static bool GetBool(std::string_view key, bool fallback);
    static double GetDouble(std::string_view key, double fallback);
    static int64_t GetLong(std::string_view key, int64_t fallback);
    static std::string GetString(std::string_view key, const std::string& fallback);
    static bool TryGetValue(std::string_view key, RemoteConfig::Value& value);

    bool GetLogCrashlyticsException() const;
    double GetInterstitialCooldownInSec() const;
    bool GetGadsmeAdsOn() const;
    float GetAdmobBalancer() const;
    float GetXpMultiplier() const;
    bool GetUnlockAllParkings() const;
    int32_t GetGemRewardOption() const;
    bool GetEnableSaveCarPosition() const;
    bool GetEnableProfitRegression() const;
    float GetTiersMultiplier() const;                  // of the prices of the two best tiers
    bool GetTelemetryEnabled(bool& fromConsole) const; // whether a server has said so
    bool GetTelemetryEnabled() const;
    std::string GetEconVariant(bool& fromConsole) const; // whether a server has chosen it
    bool GetEconKillSwitch() const;
    int32_t GetEconV2MinBuild() const;

    // What a player starts with may be set from afar, once for each save.
    void ApplyRemoteStartValues();
    void CloseRemoteStartValues();

    void LogEvent(std::string_view name); // one that says all by its name
    void LogException(const std::exception& exception);
    static void DebugLog(std::string_view text);

    void StartAnew(); // for tests, as in a new launch

private:
    enum class App { NotAsked, Checking, Ready, Failed };

    void OnChecked(bool isAvailable, const std::string& error);
    void StartServices();
    void RegisterDefaults();
    void ListenToMessages();
    void LogFetched() const;
    void EndFetch(bool success);

    App app = App::NotAsked;
    double waitStart = 0; // of the player for the cloud, in real time
    bool isInitialized = false;
};
