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
const std::string& CurrentAdStack();
void SetConsent(std::string_view consent);

struct AdPayment {
    std::string_view adSource, adUnit, adFormat;
    double value = 0;
    std::string_view currency, precision, placement;
    std::string_view dedupeKey; // the same one within 10 s is the same payment; empty: never
};
void AdPaid(const AdPayment& revenue); // by the primary network
void AdImpression(std::string_view platform, const AdPayment& revenue, std::string_view src = {});

// --- the store ---

void StoreOpened(std::string_view tab);
void StoreOpen(const std::string& storeSource, std::string_view tab, std::string_view ctxItem);
const std::string& LastStoreSource(); // empty: an offer was seen since
void OfferShown(const std::string& offerId, const std::string& trigger);
void OfferImpression(const std::string& offerId, std::string_view trigger, int32_t timesSeen);
void OfferClosed(std::string_view offerId, float viewSeconds);
const std::string& LastOfferId(); // empty: the store was opened since

struct Purchase {
    std::string_view productId, productType;
    double price = 0;
    std::string_view currencyCode;
    std::string transactionId;
    bool isRestore = false;
};
struct PurchaseFailure {
    std::string_view productId, reason, failureReason, billingCode, errorMessage;
    bool storeInitialized = false;
};
void PurchaseStart(const std::string& productId, const std::string& source);
void IapPurchase(const Purchase& purchase);
void IapFailed(const PurchaseFailure& failure);
void RefreshPayerTier();

// --- economy and cars ---

void EconVariantAssigned(std::string_view variant, std::string_view source);

void EconomyTxn(std::string_view currency, std::string_view flow, int32_t amount, int32_t balanceAfter,
                const EconReason& reason);
void InsufficientFunds(std::string_view currency, int32_t needed, int32_t balance, const EconReason& reason);
void ShortOf(std::string_view currency, int32_t needed, int32_t balance, const EconReason& reason);
std::optional<int32_t> TakeShortfall(std::string_view currency); // what was missing less than a second ago
void ClearShortfall();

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
void ServiceAbandoned(std::string_view service, int32_t cost, std::string_view payMethod);
void TaxesPaid(int32_t amount, std::string_view method, int32_t daysOverdue);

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

void HomelessAction(std::string_view action, int32_t amount, int32_t day); // "gift", "hire", "fire"

// --- progress ---

void SessionStarted(); // by the start-up, once its launch is counted

void FeatureUnlocked(std::string_view feature, std::string_view method, int32_t cost,
                     std::string_view onceKey = {}); // once each
void BuildingUpgrade(std::string_view building, int32_t newLevel, int32_t cost);
void OnboardingStep(std::string_view step); // once each, as the next
void TutorialStep(std::string_view step, int32_t tutStep, int32_t secInStep, int32_t fromStep = -1);

struct Mission {
    std::string_view task;
    int32_t tier = 0; // how often it has been claimed now
    int32_t reward = 0;
    std::string_view currency, kind;
};
void MissionClaimed(const Mission& mission);
void SkillUnlocked(std::string_view skill, int32_t pointsLeft);
void PlayerFainted(std::string_view recovery); // "coins" or "ad"
void LevelReached(int32_t level, int32_t experience, int32_t coins, int32_t gems);
void SetDealerLevel(int32_t level);
void MinigameStart(std::string_view mode, int32_t carId, std::string_view entry, int32_t bet);
void MinigameEnd(std::string_view mode, std::string_view result, int32_t reward);

struct Snapshot {
    int32_t coins = 0, gems = 0, experience = 0;
    int32_t carsOwned = 0, capacity = 0;
    int32_t dealershipLevel = 0, houseLevel = 0;
    int32_t freePasses = 0;
    int32_t taxDays = 0;
    int32_t skills = 0, claimableMissions = 0;
};
void SessionSnapshot(const Snapshot& snapshot); // once per launch

void CarsSoldMilestones(int32_t carsSold);
void CheckPlaytimeMilestones();
void CheckDayMilestones();
void RefreshProgressProperties();

// --- the device, and how well the game runs on it ---

void GameplayLoadStarted();
void GameplayLoaded();
void FrameTick(float seconds);
void RefreshUserProperties(); // what the publisher has set from afar

void StartAnew(); // for tests, as in a new launch

}
