// Selling to a buyer: his first offer, the chance that he pays more, and how soon the next one comes.
#pragma once

#include "economy/TierV2.h"

#include <cstdint>

namespace Economy {

struct EconomyProfileV2;

// Chances are whole percents. `listing` is the price on the car's board, `value` what the car is worth.
namespace SellNegotiationV2 {

double K(const EconomyProfileV2& p, TierV2 tier); // scale of the first offer
int32_t FirstOffer(const EconomyProfileV2& p, int32_t max, TierV2 tier, double value, int32_t listing);

// During a career's first sales nobody offers less than the car cost the player and a margin.
int32_t FriendlyFirstOffer(const EconomyProfileV2& p, int32_t offer, int32_t salesSoFar, int32_t cost,
                           int32_t listing);

bool PaysListingDirectly(double value, int32_t listing);
bool AttractsClients(const EconomyProfileV2& p, double value, int32_t listing);

// The highest price to ask; `refusedCap` is the lowest that this buyer has refused.
int32_t SliderMax(const EconomyProfileV2& p, int32_t offer1, int32_t listing, int32_t refusedCap);
int32_t ChancePercent(const EconomyProfileV2& p, int32_t offer1, int32_t ask, int32_t refusals,
                      int32_t bonusPoints);
bool Accepts(int32_t chancePercent, double roll01);

// Seconds until the next buyer. `buyersFlow` is the share of the wait that the player's skills save.
double ClientWaitSec(const EconomyProfileV2& p, int32_t day, int32_t carsSold, double value, int32_t listing,
                     double condition, double buyersFlow, bool premiumSeller);

}

}
