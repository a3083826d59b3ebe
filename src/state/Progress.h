// How far the player has come: what the save keeps of it, and more than one class asks for.
#pragma once

#include "engine/prefs/Stored.h"

namespace Progress {

// Held to what experience can give: damaged saves hold any number.
inline constexpr std::string_view LevelKey = "PlayerLevel";
int32_t Level();
void SetLevel(int32_t level);
inline constexpr Stored<int32_t> CelebratedLevel{"LastLevelPopupShown"};
inline constexpr Stored<int32_t> SkillPoints{"SkillPoints"}; // to spend

inline constexpr Stored<int32_t> Day{"Day"};
inline constexpr Stored<float> DayTime{"DayTime"}; // seconds

// Since the morning
inline constexpr Stored<int32_t> SoldToday{"CarsSoldToday"};
inline constexpr Stored<int32_t> RevenueToday{"CarsTotalPriceToday"};

inline constexpr Stored<float> LastAdvert{"LastTimeAd"}; // seconds of the game's time

inline constexpr StoredText DealershipName{"DealershipName"};
inline constexpr Stored<int32_t> DealershipLevel{"DealershipUpgradeLevel"}; // 0 to 3
inline constexpr Stored<int32_t> HouseLevel{"HouseUpgradeLevel"};           // 0 to 3

// There once it is so
inline constexpr Stored<int32_t> CanRepair{"RepairUnlocked"};
inline constexpr Stored<int32_t> CanTune{"GarageTuningUnlocked"};
inline constexpr Stored<int32_t> CanBid{"AuctionUnlocked"};
inline constexpr Stored<int32_t> CanScrap{"JunkyardUnlocked"};
inline constexpr Stored<int32_t> CanRace{"DragRacingUnlocked"};
inline constexpr Stored<int32_t> CanDrift{"DriftingUnlocked"};
inline constexpr Stored<int32_t> OwnsTowTruck{"TowingCarPurchased"};
inline constexpr Stored<int32_t> AwaitsOffers{"showStarterPacks"}; // when he comes into town

}
