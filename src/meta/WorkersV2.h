// Whom the player has hired in the second economy.
#pragma once

#include <cstdint>

namespace WorkersV2 {

enum class Worker : int32_t { Seller, Washer, Driver };
inline constexpr Worker All[] = {Worker::Seller, Worker::Washer, Worker::Driver};

bool Hired(Worker worker);
bool Permanent(Worker worker); // for good
bool DriverReady(); // hired and rested
void UseDriver();   // he rests afterwards

}
