// What the player has traded in his life.
#pragma once

#include <cstdint>
#include <string_view>

namespace PlayerStats {

inline constexpr std::string_view RevenueKey = "Stats_SalesRevenue"; // a text in the save

int64_t SalesRevenue();
int64_t SalesProfit(); // over sales of cars with a known buy price; may be negative
int64_t BestSalePrice();
int64_t MoneySpentOnCars();
int32_t CarsSold();
int32_t CarsAcquired();
int32_t CarsInGarage();
int32_t Day();
bool CarServiced(); // ever

void RecordSale(int32_t price, int32_t buyPrice);
void RecordCarBought(int32_t price);
void RecordService(std::string_view service); // as the reports name it: "repair", "instant_paint"

}
