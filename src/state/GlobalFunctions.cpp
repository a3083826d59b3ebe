/*
 * Converts the first economy's prices and levels for the economy that is played, and sets the
 * numbers that depend on the player's level. Under the first economy the conversions return their
 * input.
 */
#include "state/GlobalFunctions.h"

#include "economy/EconomyProfileV2.h"
#include "startup/FirebaseDispatch.h"
#include "state/EconomyService.h"
#include "state/Progress.h"

#include <algorithm>

namespace GlobalFunctions {

int32_t OurGems(int32_t v1Gems)
{
    return EconomyService::IsV2() ? v1Gems * V2GemFactor : v1Gems;
}

int32_t OurCoins(int32_t v1Coins)
{
    // 100 coins become 160 before RoundCoins.
    return EconomyService::IsV2() ? Economy::EconomyProfileV2::RoundCoins(v1Coins * V2CoinFactor) : v1Coins;
}

// Goes from a stage to the first level that belongs to it; ProgressLevel goes the other way.
int32_t LevelGate(int32_t v1Level)
{
    return EconomyService::IsV2() ? EconomyService::Profile().FirstLevelOfStage(v1Level) : v1Level;
}

int32_t ProgressLevel(int32_t level)
{
    return EconomyService::IsV2() ? EconomyService::Profile().Stage(level) : level;
}

float ServiceSeconds(bool upgraded)
{
    constexpr int32_t levels = ServiceRampEndLevel - ServiceRampStartLevel;
    const int32_t level = std::max(1, ProgressLevel(Progress::Level()));
    // Stage 7 is halfway from 3 to 11, which gives 90 seconds, or 56.25 when upgraded. Stages
    // outside that span stay at 30 or 150.
    const float grown = std::clamp(float(level - ServiceRampStartLevel) / levels, 0.0f, 1.0f);
    return (ServiceMinSeconds + (ServiceMaxSeconds - ServiceMinSeconds) * grown) *
           (upgraded ? ServiceUpgradeFactor : 1);
}

void ApplyMaxBargain()
{
    const int32_t level = ProgressLevel(Progress::Level());
    maxBuyerBargainMultiplier = level <= 1 ? 1.3f : level == 2 ? 1.25f : 1.2f;
}

void ApplyGlobalMultipliers()
{
    const int32_t level = Progress::Level();
    // At other levels, or with the remote switch off, no factor is changed.
    if ((level != 3 && level != 4) || !FirebaseDispatch::Instance().GetEnableProfitRegression())
        return;
    const bool isThird = level == 3;
    repairAddedValueMultiplier = isThird ? 1.17f : 1.15f;
    refuelAddedValueMultiplier = isThird ? 1.004f : 1.0035f;
    cleaningAddedValueMultiplier = isThird ? 1.008f : 1.007f;
    paintAndRustAddedValueMultiplier = isThird ? 1.0025f : 1.002f;
    paintAddedValueMultiplier = isThird ? 1.004f : 1.0035f;
    printsAddedValueMultiplier = isThird ? 1.0025f : 1.002f;
    tuningGarageMultiplier = isThird ? 1.4f : 1.35f;
    BrakesAddedValueMultiplier = isThird ? 1.3f : 1.28f;
    InteriorAddedValueMultiplier = isThird ? 1.2f : 1.18f;
    PolishingAddedValueMultiplier = isThird ? 1.004f : 1.0035f;
}

}
