// What the game reports about itself, and the little that it remembers for that.
#pragma once

#include "startup/Analytics/EconReason.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Telemetry {

extern std::string NextStoreSource; // why the store is about to open

void OfferShown(const std::string& offerId, const std::string& trigger);
const std::string& LastOfferId();

void EconVariantAssigned(std::string_view variant, std::string_view source);
void RefreshUserProperties();

void EconomyTxn(std::string_view currency, std::string_view flow, int32_t amount, int32_t balanceAfter,
                const EconReason& reason);
void InsufficientFunds(std::string_view currency, int32_t needed, int32_t balance, const EconReason& reason);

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

}
