// What a car is worth, what its seller asks, and how it wears.
#pragma once

#include "economy/CarStateV2.h"

#include <cstdint>

namespace Economy {

struct EconomyProfileV2;

// `max` is the maximum price of the car's model. Game minutes are day × 1440 + hour × 60 + minute.
namespace CarValueV2 {

double Value(const EconomyProfileV2& p, int32_t max, const CarStateV2& s); // coins, not rounded
int32_t Ask(const EconomyProfileV2& p, int32_t max, const CarStateV2& s);

// To a multiple of `to`, halves to the even one.
int32_t Round(double v, int32_t to);

double DirtNow(const EconomyProfileV2& p, double storedDirt, double storedAtGameMinute, double nowGameMinute,
               bool driving);

// The damage that a crash does to one part; `lessDamage` is the share that the driver is spared.
double CrashDamage(const EconomyProfileV2& p, double kmh, double lessDamage);

// Adds damage to a part of the body and returns how far the body's mean rose.
double Crash(CarStateV2& s, int32_t part, double added);

// The share of the tank that a drive takes; `efficiency` is the share saved.
double FuelUsed(const EconomyProfileV2& p, double km, double efficiency);

}

}
