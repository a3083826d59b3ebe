// What the publisher may set from afar. Every value has a default, which holds until a server answers.
#pragma once

#include "engine/core/TextMap.h"

#include <cstdint>
#include <string>
#include <string_view>

class FirebaseDispatch {
public:
    static FirebaseDispatch& Instance();

    std::string GetEconVariant(bool& fromConsole) const; // whether a server has chosen it
    int32_t GetEconV2MinBuild() const;
    bool GetEconKillSwitch() const;
    bool GetEnableProfitRegression() const;
    float GetTiersMultiplier() const;   // of the prices of the two best tiers
    float GetXpMultiplier() const;      // of what purchases and sales bring
    int32_t GetGemRewardOption() const; // how many gems a sale brings
    double GetInterstitialCooldownInSec() const;

    bool GetUnlockAllParkings() const;
    bool GetEnableSaveCarPosition() const; // cars stay where the player left them

    void LogEvent(std::string_view name); // one that says all by its name

    void Receive(std::string_view key, std::string_view value);
    void ForgetReceived() { received.clear(); }

private:
    int32_t Number(std::string_view key, int32_t fallback) const;
    float Multiplier(std::string_view key) const; // 1 unless it was set

    TextMap<std::string> received;
};
