// Buying from a seller: the player names a price, sees the chance that it is taken, and may pay gems.
#pragma once

#include <cstdint>

namespace Economy {

struct EconomyProfileV2;

// Chances are whole percents. `floor` is the price below which a market's seller won't go, 0 without one.
namespace BuyNegotiationV2 {

int32_t SliderMin(const EconomyProfileV2& p, int32_t ask, int32_t floor); // the lowest price to name
int32_t ChancePercent(const EconomyProfileV2& p, int32_t ask, int32_t offer, int32_t floor);

int32_t MakeOfferGems(const EconomyProfileV2& p, int32_t chancePercent);  // to offer at such a chance
int32_t GuaranteedGems(const EconomyProfileV2& p, int32_t chancePercent); // to make the deal certain

int32_t GemsRounded(const EconomyProfileV2& p, double gems); // to the nearest gem step
int32_t GemsUp(const EconomyProfileV2& p, double gems);      // to the next gem step

double D(int32_t chancePercent); // the share that is missing to certainty
bool Accepts(int32_t chancePercent, double roll01);

}

}
