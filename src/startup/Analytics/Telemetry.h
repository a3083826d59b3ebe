// What the game reports about itself, and the little that it remembers for that.
#pragma once

#include "startup/Analytics/EconReason.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Telemetry {

// Set by whoever is about to do the thing, and taken by its report.
extern std::string NextStoreSource;           // why the store is about to open
extern std::string NextStoreCtxItem;          // for what
extern std::string NextRewardedPlacement;     // where the next advert is watched for a reward
extern int32_t NextRewardedUnlockStep;        // which of several adverts for one thing; -1: the only one
extern std::string NextInterstitialPlacement; // where one comes between two things

// --- adverts ---

extern std::string CurrentAdPlacement;
extern bool InterstitialShowFailed; // set by the network, taken by whoever asked for the advert

std::string ConsumeRewardedPlacement(int32_t& unlockStep);
void RewardedAd(std::string_view stage, std::string_view placement, int32_t unlockStep);
void InterstitialOpportunity(std::string_view placement, std::string_view result);
void AdLoadRequest(std::string_view format, std::string_view stack, std::string_view adUnit);
void AdLoadSuccess(std::string_view format, std::string_view stack, int64_t latencyMs);
void AdLoadFailed(std::string_view format, std::string_view stack, int64_t errorCode,
                  std::string_view errorMessage, int32_t retryNo);
void ConsentError(std::string_view errorMessage, int32_t retryNo);
void ConsentStatus(std::string_view status, std::string_view errorMessage, bool adsInitializedAfter);
void SetAdStack(const std::string& stack); // which network serves this launch
void SetConsent(std::string_view consent);

struct AdRevenue {
    std::string_view adSource, adUnit, adFormat;
    double value = 0;
    std::string_view currency, precision, placement;
    std::string_view dedupeKey; // the same one within 10 s is the same payment; empty: never
};
void AdPaid(const AdRevenue& revenue); // by the primary network

void OfferShown(const std::string& offerId, const std::string& trigger);
const std::string& LastOfferId();

void EconVariantAssigned(std::string_view variant, std::string_view source);
void RefreshUserProperties();

void EconomyTxn(std::string_view currency, std::string_view flow, int32_t amount, int32_t balanceAfter,
                const EconReason& reason);
void InsufficientFunds(std::string_view currency, int32_t needed, int32_t balance, const EconReason& reason);
std::optional<int32_t> TakeShortfall(std::string_view currency); // what was missing less than a second ago

// What happened only in the second economy; fields left at their defaults aren't sent.
struct ActionV2 {
    int32_t carId = -1;
    std::string_view modelId;
    int32_t amount = 0;
    std::string_view currency;
    int32_t value = 0;
    std::string_view carKey;
    std::string_view detail;
    int32_t n = 0;
};
void EconV2Action(std::string_view action, const ActionV2& fields = {});

std::string ModelIdV2(int32_t carId); // of the second economy's catalogue; empty in the first

extern std::string NextCarMarket; // where the next car is being bought, in the second economy

struct CarPurchase {
    std::string_view carKey;
    int32_t carId = -1;
    std::string_view tier;   // a letter
    std::string_view source; // "laptop"
    int32_t price = 0;
    int32_t listPrice = 0;
    bool inspected = false;
    int32_t negotiationRounds = 0;
    std::string_view discount = "none";
    int32_t ownedAfter = 0;
    int32_t capacity = -1;
};
void CarAcquired(const CarPurchase& purchase);

// `markup`: where the price lies between the least and the most that could be asked.
void CarListed(std::string_view carKey, int32_t listPrice, int32_t minPrice, int32_t maxPrice, float markup);

// How a buyer's visit ended without a sale: "timeout", "chat_closed", "delisted", "night".
void BuyerOutcome(std::string_view carKey, std::string_view reason, int32_t waitSeconds, int32_t listPrice);

struct CarSale {
    std::string_view carKey;
    int32_t carId = -1;
    std::string_view tier;
    int32_t price = 0;
    int32_t listPrice = 0;
    int32_t buyPrice = 0;
    int32_t invested = 0;
    int32_t negotiationRounds = 0;
    bool adBoost = false;
    int32_t gems = 0;
    int32_t xp = 0;
    std::string_view channel; // "client"
};
void CarSold(const CarSale& sale);

// `parts`: how many were worked on; -1 where that says nothing.
void ServiceUsed(std::string_view service, std::string_view payMethod, int32_t cost,
                 std::string_view currency, std::string_view carKey, std::string_view tier,
                 int32_t parts = -1);

// How the door of the dealership was used, or closed on the player.
void DealershipDoor(std::string_view result, int32_t carsListed, bool isInside, std::string_view trigger);

struct Day {
    int32_t day = 0;
    int32_t sold = 0, revenue = 0, passive = 0;
    int32_t coins = 0, gems = 0;
    int32_t owned = 0, capacity = -1;
    int32_t taxDue = 0, taxDays = 0;
};
void DayEnd(const Day& day);

void FeatureUnlocked(std::string_view feature, std::string_view method, int32_t cost,
                     std::string_view onceKey = {}); // once each
void OnboardingStep(std::string_view step);          // once each
void PlayerFainted(std::string_view recovery);       // "coins" or "ad"
void LevelReached(int32_t level, int32_t experience, int32_t coins, int32_t gems);
void SetDealerLevel(int32_t level);
void MinigameStart(std::string_view mode, int32_t carId, std::string_view entry, int32_t bet);
void MinigameEnd(std::string_view mode, std::string_view result, int32_t reward);
void GameplayLoaded();

void HomelessAction(std::string_view action, int32_t amount, int32_t day); // "gift", "hire", "fire"

struct Snapshot {
    int32_t coins = 0, gems = 0, experience = 0;
    int32_t carsOwned = 0, capacity = 0;
    int32_t dealershipLevel = 0, houseLevel = 0;
    int32_t freePasses = 0;
    int32_t taxDays = 0;
    int32_t skills = 0, claimableMissions = 0;
};
void SessionSnapshot(const Snapshot& snapshot); // once per launch

}
