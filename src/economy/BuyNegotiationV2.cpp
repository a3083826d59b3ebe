/*
 * An offer becomes a chance in percent, and the chance decides both the price in gems and, with a
 * roll, the answer. Gem prices scale with `D`, the missing part of the chance, and are whole
 * multiples of `gemRound`, which counts as 1 when smaller.
 */
#include "economy/BuyNegotiationV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"
#include "economy/PartsV2.h"

#include <algorithm>
#include <cmath>

namespace Economy {

int32_t BuyNegotiationV2::SliderMin(const EconomyProfileV2& p, int32_t ask, int32_t floor)
{
    return floor > 0 ? floor : SaturateToInt32(std::ceil(p.buy.sliderMinOfAsk * ask));
}

// Where an offer below the asking price stands between the lowest one, at 0, and that price, at 1.
static double ShareOfWay(const EconomyProfileV2& p, double ask, double offer, double floor)
{
    // Without a floor the lowest offer is `sliderMinOfAsk` of the asking price: at 0.6 and 1000,
    // an offer of 800 is halfway, 0.5.
    if (floor < 1)
        return 1 - (1 - offer / ask) / (1 - p.buy.sliderMinOfAsk);
    return floor < ask ? (offer - floor) / (ask - floor) : 1;
}

int32_t BuyNegotiationV2::ChancePercent(const EconomyProfileV2& p, int32_t ask, int32_t offer, int32_t floor)
{
    if (offer >= ask)
        return 100;
    // Clamped because an offer under the lowest one has a negative share, and the multiplier may
    // lift others past 1.
    const double chance = PartsV2::Clamp01(ShareOfWay(p, ask, offer, floor) * p.buy.locationChanceMult);
    return SaturateToInt32(RoundHalfToEven(chance * 100));
}

int32_t BuyNegotiationV2::MakeOfferGems(const EconomyProfileV2& p, int32_t chancePercent)
{
    if (p.buy.freeOfferMinChance * 100 <= chancePercent)
        return 0;
    return GemsRounded(p, D(chancePercent) * p.buy.makeOfferGemsPerD);
}

int32_t BuyNegotiationV2::GuaranteedGems(const EconomyProfileV2& p, int32_t chancePercent)
{
    return GemsUp(p, D(chancePercent) * p.buy.guaranteedGemsPerD);
}

int32_t BuyNegotiationV2::GemsRounded(const EconomyProfileV2& p, double gems)
{
    const double step = std::max(1, p.price.gemRound);
    return SaturateToInt32(step * RoundHalfAwayFromZero(gems / step));
}

int32_t BuyNegotiationV2::GemsUp(const EconomyProfileV2& p, double gems)
{
    const double step = std::max(1, p.price.gemRound);
    const double rest = 1e-9; // a hair above a whole step doesn't climb to the next
    // With a step of 5, 11 gems become 15, but 10.000000001 stay at 10.
    return SaturateToInt32(step * std::ceil(gems / step - rest));
}

double BuyNegotiationV2::D(int32_t chancePercent)
{
    return 1 - chancePercent / 100.0;
}

bool BuyNegotiationV2::Accepts(int32_t chancePercent, double roll01)
{
    // With rolls from 0 to just under 1, a chance of 100 always succeeds and 0 never does.
    return roll01 * 100 < chancePercent;
}

}
