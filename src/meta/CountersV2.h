// What the player has done in the second economy: trips, repairs, sales and more, each counted for life.
// Whoever counts saves the store with the rest of what he changed.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace CountersV2 {

inline constexpr std::string_view Spent = "v2c_spent"; // coins
inline constexpr std::string_view Paints = "v2c_paints";
inline constexpr std::string_view TouchUps = "v2c_touchups";
inline constexpr std::string_view RustRemoved = "v2c_rust";
inline constexpr std::string_view WrecksRepaired = "v2c_wrecks";
inline constexpr std::string_view Repairs = "v2c_repairs";
inline constexpr std::string_view Refuels = "v2c_refuels";
inline constexpr std::string_view BillboardIncome = "v2c_billboard_income"; // coins
inline constexpr std::string_view Washes = "v2c_washes";
inline constexpr std::string_view VouchersUsed = "v2c_vouchers_used";
inline constexpr std::string_view ProfitSales = "v2c_profit_sales";

void Add(std::string_view key, int32_t n); // nothing in the first economy, or for less than one
int32_t Get(std::string_view key);

std::string SoldModel(int32_t carId);
void Sale(int32_t carId, int32_t price, int32_t buyPrice);

}
