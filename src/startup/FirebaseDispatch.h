// The publisher's cloud, as the game uses it: started once, asked for values that may be set from afar, and
// never in the way. Every value has a default, which holds until a server answers.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Routine.h"

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

class FirebaseDispatch {
public:
    static FirebaseDispatch& Instance();

    void InitFacebook();
    void PrepareApp(); // asks whether the cloud can be used here

    // Waits for that answer, as long as a player may be kept waiting, and starts the services.
    static Routine InitFirebase();
    bool IsInitialized() const { return isInitialized; }

    // Activates what was fetched at an earlier launch, and fetches anew. What comes too late is for the next.
    static Routine FetchDataAsync();
    Event<bool> FetchCompleted;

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
