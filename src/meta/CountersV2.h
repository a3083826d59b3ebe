// What the player has done in the second economy: trips, repairs, sales and more, each counted for life.
// Whoever counts saves the store with the rest of what he changed.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace CountersV2 {

inline constexpr std::string_view Prefix = "v2c_";

inline constexpr std::string_view Spent = "v2c_spent"; // coins
inline constexpr std::string_view Bus = "v2c_bus";
inline constexpr std::string_view Taxi = "v2c_taxi";
inline constexpr std::string_view NegotiationsWon = "v2c_negotiations";
inline constexpr std::string_view Paints = "v2c_paints";
inline constexpr std::string_view TouchUps = "v2c_touchups";
inline constexpr std::string_view RustRemoved = "v2c_rust";
inline constexpr std::string_view TowTruckRents = "v2c_tow_truck";
inline constexpr std::string_view WrecksRepaired = "v2c_wrecks";
inline constexpr std::string_view DailyClaims = "v2c_daily";
inline constexpr std::string_view AuctionWins = "v2c_auction_wins";
inline constexpr std::string_view RacesWon = "v2c_races";
inline constexpr std::string_view Repairs = "v2c_repairs";
inline constexpr std::string_view Refuels = "v2c_refuels";
inline constexpr std::string_view BuysMain = "v2c_buy_main";
inline constexpr std::string_view BuysScrapyard = "v2c_buy_scrapyard";
inline constexpr std::string_view BillboardIncome = "v2c_billboard_income"; // coins
inline constexpr std::string_view Washes = "v2c_washes";
inline constexpr std::string_view VouchersUsed = "v2c_vouchers_used";
inline constexpr std::string_view ProfitSales = "v2c_profit_sales";
inline constexpr std::string_view Requests = "v2c_requests"; // special ones, delivered

void Add(std::string_view key, int32_t n); // nothing in the first economy, or for less than one
int32_t Get(std::string_view key);

std::string SoldModel(int32_t carId);
void Sale(int32_t carId, int32_t price, int32_t buyPrice);

}
