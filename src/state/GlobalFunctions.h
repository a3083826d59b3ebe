// The first economy's numbers, and what the second one makes of them: twice the gems, 1.6 times the coins.
//
// Costs are coins unless their name says gems; whatever a service or part adds to a car's value is a factor.
#pragma once

#include <cstdint>

namespace GlobalFunctions {

inline constexpr int32_t TotalCars = 102;     // the highest model that street, auction and laptop may offer
inline constexpr int32_t parkingXp = 20;      // for a parking spot
inline constexpr float XpMultiplier = 0.001f; // for each coin of a purchase, sale or bill
inline constexpr float FurnitureXpMultiplier = 100;

// Services
inline constexpr int32_t refuellingTime = 8; // seconds
inline constexpr int32_t cleaningTime = 15;
inline constexpr int32_t PolishTime = 10;
inline constexpr int32_t refuellingCost = 2; // for each percent
inline constexpr int32_t repairCost = 150;   // for each point, like the next two
inline constexpr int32_t cleaningCost = 50;
inline constexpr int32_t PaintAndRustCost = 150;
inline constexpr int32_t PolishingCost = 100;

// These fall a little at levels 3 and 4.
inline float repairAddedValueMultiplier = 1.2f;
inline float refuelAddedValueMultiplier = 1.005f;
inline float cleaningAddedValueMultiplier = 1.01f;
inline float paintAndRustAddedValueMultiplier = 1.003f;
inline float paintAddedValueMultiplier = 1.005f;
inline float printsAddedValueMultiplier = 1.003f;
inline float tuningGarageMultiplier = 1.4f;
inline float BrakesAddedValueMultiplier = 1.3f;
inline float InteriorAddedValueMultiplier = 1.2f;
inline float PolishingAddedValueMultiplier = 1.005f;
inline float RegressionMultiplier = 1;

// Bargaining: the ends of the price sliders, as parts of the car's price.
inline constexpr float minBargainMultiplier = 0.85f;
inline float maxBuyerBargainMultiplier = 1.15f; // follows the player's level

// The town
inline constexpr int32_t BusStopTeleportPrice = 50;
inline constexpr int32_t TeleportToCarCost = 300;
inline constexpr int32_t AuctionGoldPrice = 5000; // a ticket
inline constexpr float JunkyardDiscount = 0.6f;
inline constexpr int32_t rentCarTowingGold = 700;
inline constexpr int32_t RentTime = 240; // seconds; the way home alone takes nearly two minutes
inline constexpr int32_t taxesPerDay = 1000;
inline constexpr int32_t upgradeAdvertLvl0 = 10000; // the second upgrade of a billboard costs twice as much

// Adverts to watch in place of a level
inline constexpr int32_t JunkyardVideosToUnlock = 2;
inline constexpr int32_t DragRaceVideosToUnlock = 4;
inline constexpr int32_t AuctionVideosToUnlock = 3;
inline constexpr int32_t DriftingVideosToUnlock = 2;

// The homeless man
inline constexpr int32_t HomelessFirstDay = 1;
inline constexpr int32_t HomelessGiftMin = 50;
inline constexpr int32_t HomelessGiftMax = 100;
inline constexpr float HomelessSalaryShare = 0.2f;

// Levels of the driving modes
inline constexpr int32_t LevelFinishReward = 2000;
inline constexpr int32_t LevelWarningReward = 600;
inline constexpr int32_t NormalModeTotalLvls = 14;
inline constexpr int32_t MegaRampModeTotalLvls = 39;
inline constexpr int32_t BreakModeTotalLvls = 14;
inline constexpr int32_t ParkingModeTotalLvls = 29;

// From the first economy to the one that is played.
inline constexpr double V2CoinFactor = 1.6;
inline constexpr int32_t V2GemFactor = 2;
int32_t OurGems(int32_t v1Gems);
int32_t OurCoins(int32_t v1Coins);
int32_t LevelGate(int32_t v1Level);
int32_t ProgressLevel(int32_t level); // how far the player is, as the first economy counts it

// A service takes longer from level to level.
inline constexpr float ServiceMinSeconds = 30;
inline constexpr float ServiceMaxSeconds = 150;
inline constexpr int32_t ServiceRampStartLevel = 3;
inline constexpr int32_t ServiceRampEndLevel = 11;
inline constexpr float ServiceUpgradeFactor = 0.625f;
float ServiceSeconds(bool upgraded);

// After a new level.
void ApplyMaxBargain();
void ApplyGlobalMultipliers();

// Gems
inline constexpr int32_t AuctionGemPriceV1 = 20;
inline int32_t LevelFinishRewardGem()
{
    return OurGems(4);
}
inline int32_t InstantRepairCost()
{
    return OurGems(10);
}
inline int32_t InstantPaintCost()
{
    return OurGems(10);
}
inline int32_t InstantAutomaticWashCost()
{
    return OurGems(10);
}
inline int32_t InstantTuningCost()
{
    return OurGems(10);
}
inline int32_t carInspectionCost()
{
    return OurGems(5);
}
inline int32_t carNegociationCost()
{
    return OurGems(5);
}
inline int32_t carTowingPrice()
{
    return OurGems(5);
}
inline int32_t AuctionGemPrice()
{
    return OurGems(AuctionGemPriceV1);
}
inline int32_t proposePriceGemsCost()
{
    return OurGems(10);
}
inline int32_t repairTeleportPrice()
{
    return OurGems(10);
}
inline int32_t refuelTeleportPrice()
{
    return OurGems(10);
}
inline int32_t autoCarWashTeleportPrice()
{
    return OurGems(10);
}
inline int32_t PriceGemsPressureWasher()
{
    return OurGems(250);
}
inline int32_t instantTowingCarServiceGem()
{
    return OurGems(20);
}
inline int32_t JunkyardGemsToUnlock()
{
    return OurGems(200);
}
inline int32_t DragRaceGemsToUnlock()
{
    return OurGems(350);
}
inline int32_t AuctionGemsToUnlock()
{
    return OurGems(250);
}
inline int32_t DriftingGemsToUnlock()
{
    return OurGems(150);
}
inline int32_t RadioUnlockCostGem()
{
    return OurGems(100);
}
inline int32_t ForceSpawnBuyersGemsCost()
{
    return OurGems(10);
}
inline int32_t AdvertLvl0GemPerDay()
{
    return OurGems(5);
}
inline int32_t AdvertLvl1GemPerDay()
{
    return OurGems(10);
}

// Coins
inline int32_t parkingSpotCost()
{
    return OurCoins(5000);
}
inline int32_t HungryPrice()
{
    return OurCoins(100);
}
inline int32_t TestMaxSpeedPrice()
{
    return OurCoins(300);
}
inline int32_t CarTowingCostGold()
{
    return OurCoins(200000);
}
inline int32_t BrakesCost()
{
    return OurCoins(500);
} // a level
inline int32_t InteriorCost()
{
    return OurCoins(500);
}
inline int32_t neonPrice()
{
    return OurCoins(1000);
}

}
