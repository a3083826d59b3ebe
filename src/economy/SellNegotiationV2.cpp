/*
 * Reckons the steps of a sale from the profile and the caller's numbers, without any state of its
 * own. FirstOffer sets the opening offer and FriendlyFirstOffer may lift it; SliderMax then limits
 * what can be asked, ChancePercent rates the asked price against the offer, and Accepts compares
 * that chance with a roll. ClientWaitSec stands apart and gives the time until the next client.
 */
#include "economy/SellNegotiationV2.h"

#include "base/Rounding.h"
#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"

#include <algorithm>
#include <cmath>

namespace Economy {

double SellNegotiationV2::K(const EconomyProfileV2& p, TierV2 tier)
{
    return p.sell.acceptByTier.at(TiersV2::Row(tier, p.sell.acceptByTier.size())) * p.sell.firstOfferFactor;
}

int32_t SellNegotiationV2::FirstOffer(const EconomyProfileV2& p, int32_t max, TierV2 tier, double value,
                                      int32_t listing)
{
    if (max <= 0)
        return 0;
    const double k = K(p, tier);
    // Both branches give k * max when the value equals `max`, so the offer doesn't jump there.
    // With k 0.9, max 10000 and slope 0.5, a value of 12000 gives 9000 + 1000.
    const double offer = value <= max ? k * max * std::pow(std::max(0.0, value) / max, p.sell.exponent)
                                      : k * max + (value - max) * p.sell.aboveMaxSlope;
    return CarValueV2::Round(std::min(offer, p.sell.capOfListing * listing), p.price.round);
}

int32_t SellNegotiationV2::FriendlyFirstOffer(const EconomyProfileV2& p, int32_t offer, int32_t salesSoFar,
                                              int32_t cost, int32_t listing)
{
    if (cost <= 0 || salesSoFar >= p.client.friendlySales)
        return offer;
    // At least 1, since the next line divides by it.
    const double step = std::max(1, p.price.round);
    // Rounded up so that the margin is kept: cost 1010, margin 0.1 and step 50 give 1111, lifted
    // to 1150.
    const double lifted = step * std::ceil((1 + p.client.friendlyMargin) * cost / step);
    // The listing limits only the lifted price; an offer that is already higher stays as it is.
    return std::max(offer, std::min(SaturateToInt32(lifted), listing));
}

bool SellNegotiationV2::PaysListingDirectly(double value, int32_t listing)
{
    return listing < value;
}

bool SellNegotiationV2::AttractsClients(const EconomyProfileV2& p, double value, int32_t listing)
{
    // With a factor of 1.5, a car worth 10000 attracts clients up to a listing of 15000.
    return p.sell.noClientAboveValue * value >= listing;
}

int32_t SellNegotiationV2::SliderMax(const EconomyProfileV2& p, int32_t offer1, int32_t listing,
                                     int32_t refusedCap)
{
    const int32_t highest = SaturateToInt32(RoundHalfToEven(p.sell.maxMarkup * offer1));
    return std::min({refusedCap, listing, highest});
}

int32_t SellNegotiationV2::ChancePercent(const EconomyProfileV2& p, int32_t offer1, int32_t ask,
                                         int32_t refusals, int32_t bonusPoints)
{
    if (offer1 >= ask)
        return 100;
    const double markup = static_cast<double>(ask) / offer1 - 1;
    // With maxMarkup 1.5, asking 1250 on an offer of 1000 is a markup of 0.25, so willingness is
    // 0.5. One refusal at a penalty of 0.2 makes it 40 percent, and 5 bonus points make it 45.
    const double willing = PartsV2::Clamp01(1 - markup / (p.sell.maxMarkup - 1));
    const double chance = willing * std::pow(1 - p.sell.refusePenalty, refusals) * 100;
    return SaturateToInt32(std::min(100.0, RoundHalfToEven(chance) + bonusPoints));
}

bool SellNegotiationV2::Accepts(int32_t chancePercent, double roll01)
{
    // For a roll of 0 to below 1, a chance of 100 is sure to succeed and 0 to fail.
    return roll01 * 100 < chancePercent;
}

static double PriceFactor(const EconomyProfileV2& p, double value, int32_t listing)
{
    if (listing < value)
        return p.client.greatPriceFactor;
    const int32_t highestGoodPrice = CarValueV2::Round(p.client.goodPriceMaxOfValue * value, p.price.round);
    // A listing from the value itself up to this price is neutral and leaves the wait unchanged.
    return listing > highestGoodPrice ? p.client.badPriceFactor : 1;
}

double SellNegotiationV2::ClientWaitSec(const EconomyProfileV2& p, int32_t day, int32_t carsSold,
                                        double value, int32_t listing, double condition, double buyersFlow,
                                        bool premiumSeller)
{
    // This comes before everything else, so neither price, condition nor skills affect the first
    // sale or the fast day.
    if (carsSold == 0 || day == p.client.fastDay)
        return p.client.firstSaleSec;
    if (day < p.client.earlyDays)
        return p.client.earlySpawnSec;
    // Condition 1 leaves the wait as it is, condition 0 doubles it.
    const double wait =
        PriceFactor(p, value, listing) * p.client.spawnSec * (2 - PartsV2::Clamp01(condition));
    return (1 - buyersFlow) * wait * (premiumSeller ? p.client.premiumSellerFactor : 1);
}

}
