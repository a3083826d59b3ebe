// What the player does, told once:
//
//     Deeds::Count(Deeds::Repair);
//
// A deed goes by the key of its lifetime counter. Missions, hourly jobs, the week's event, statistics and the
// objective list ask for that counter: a new one of them needs a deed's name and no code here.
#pragma once

#include "meta/CountersV2.h" // names the deeds that only the second economy counts

namespace Deeds {

inline constexpr std::string_view CarBought = "GarageCarIdCounter"; // which counts them by itself
inline constexpr std::string_view AnyCar = "AnyCar"; // to have one: never counted, its errand goes by itself
inline constexpr std::string_view CarBroughtHome = "CarsBroughtHome";
inline constexpr std::string_view AllCarsHome = "AllCarsHome", AllCarsSold = "AllCarsSold"; // nor these
inline constexpr std::string_view OfficeOpened = "OfficeOpened";
inline constexpr std::string_view CarListed = "CarsListed";
inline constexpr std::string_view CarSold = "CarsSold";
inline constexpr std::string_view FurnitureBought = "FurnitureBought";
inline constexpr std::string_view LevelUp = "TaskLevelUp";

// Services, as soon as they are paid for
inline constexpr std::string_view Repair = "TaskRepair";
inline constexpr std::string_view Wash = "TaskCarWash";
inline constexpr std::string_view Refuelling = "TaskCarRefuel";
inline constexpr std::string_view Detailing = "TaskCarDetailing";
inline constexpr std::string_view Inspection = "TaskInspection";
inline constexpr std::string_view TalkToSeller = "TaskNegociation";
inline constexpr std::string_view TalkToBuyer = "TaskNegociationBuyer";
inline constexpr std::string_view Tow = "TaskCarTowing";
inline constexpr std::string_view Bid = "AuctionBids";
inline constexpr std::string_view Auction = "TaskAuction"; // a car won there
inline constexpr std::string_view Paint = "TaskPaint";     // a car, or parts of it
inline constexpr std::string_view PartFitted = "PartsFitted";
inline constexpr std::string_view SkillLearnt = "SkillsLearnt";
inline constexpr std::string_view Billboard = "BillboardsRented";
inline constexpr std::string_view HelpHired = "HelpersHired"; // in the second economy

// Buildings above their first level, which each start counts again
inline constexpr std::string_view DealershipUpgrade = "TaskDealershipUpgrade";
inline constexpr std::string_view HouseUpgrade = "TaskHouseUpgrade";

void Count(std::string_view deed, int32_t n = 1);
int32_t Done(std::string_view deed); // in his life

}
