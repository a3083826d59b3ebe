// Whom the player has hired in the second economy.
#pragma once

#include <cstdint>
#include <string>

namespace WorkersV2 {

enum class Worker : int32_t { Seller, Washer, Driver };
inline constexpr Worker All[] = {Worker::Seller, Worker::Washer, Worker::Driver};

bool Unlocked();
std::string Missing(Worker worker); // what he needs first, as the player is told; empty: nothing

bool Hired(Worker worker);
bool Permanent(Worker worker); // for good
double HoursLeft(Worker worker);
bool DriverReady(); // hired and rested
double DriverRestHoursLeft();
void UseDriver(); // he rests afterwards

int32_t DayGems(Worker worker);
bool HireForADay(Worker worker); // whether the player could pay him

}
