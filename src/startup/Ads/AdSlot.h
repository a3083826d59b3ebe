// What the networks have in common: a reward's way through the reports, and the pause before a new try.
#pragma once

#include "engine/core/Clock.h"
#include "startup/Ads/QorAdsSettingsSO.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class Advert;

// The rewarded advert that is being shown, as it is reported.
struct RewardedTelemetry {
    std::string placement;
    int32_t step = -1;
    bool isActive = false;
    bool isGranted = false;

    void Begin(std::string newPlacement, int32_t newStep);
    void Shown() const;
    void Rewarded();
    void End(const char* stageIfNotRewarded);
    void Report(const char* stage) const;
};

float SecondsUntilRetry(int32_t failures); // 2, 4, 8 ... 64

// One full-screen format of the primary network: the advert that is loaded, and what goes on with it.
struct AdSlot {
    static constexpr double AD_EXPIRY_MINUTES = 55;
    static constexpr double MAX_SHOW_SECONDS = 600;

    explicit AdSlot(std::string slotFormat) : format(std::move(slotFormat)) {}

    std::string format;
    std::shared_ptr<Advert> ad;
    std::vector<QorAdsSettingsSO::Floor> floors; // that the running load may still try
    bool loading = false;
    bool retryPending = false;
    int32_t failedLoads = 0;         // in a row
    std::optional<int64_t> loadedAt; // UTC
    double requestedAt = 0;          // in real time, as what follows
    double showStartedAt = -1;

    bool Busy() const { return loading || retryPending || Showing(); }
    bool Showing() const
    {
        return showStartedAt >= 0 && Clock::RealTime() - showStartedAt < MAX_SHOW_SECONDS;
    }
    bool Expired() const
    {
        return loadedAt &&
               double(Clock::UtcTicks() - *loadedAt) / Clock::TicksPerSecond > AD_EXPIRY_MINUTES * 60;
    }
    void SetShowing(bool showing) { showStartedAt = showing ? Clock::RealTime() : -1; }
    bool CanShow() const;
};
