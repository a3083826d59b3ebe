// Prices and durations of the work done on cars.
#pragma once

#include "economy/PartsV2.h"

#include <cstdint>
#include <vector>

namespace Economy {

struct EconomyProfileV2;

// `max` is the maximum price of the car's model; prices are coins unless they say gems.
namespace ServicesV2 {

int32_t R(const EconomyProfileV2& p, double v); // to the price step

int32_t Wash(const EconomyProfileV2& p, int32_t max);
bool CanWash(const EconomyProfileV2& p, double dirt);
int32_t Refuel(const EconomyProfileV2& p, double fuel); // for the missing share of the tank

double ByPart(const PartRates& rates, int32_t max, const PartsV2& parts);
int32_t Repair(const EconomyProfileV2& p, int32_t max, const PartsV2& body);
int32_t RepairSeconds(const EconomyProfileV2& p, const PartsV2& body);
int32_t TouchUp(const EconomyProfileV2& p, int32_t max, const PartsV2& coat);
int32_t TouchUpSeconds(const EconomyProfileV2& p, int32_t parts);

int32_t FullRepaint(const EconomyProfileV2& p, int32_t max, double dirt); // dirty cars are washed first
double FullRepaintBonus(const EconomyProfileV2& p, int32_t max);          // what it adds to the car's value
int32_t RemoveRust(const EconomyProfileV2& p, int32_t max);
double ScrapRefund(const EconomyProfileV2& p, int32_t buyPrice);
int32_t Tow(const EconomyProfileV2& p, int32_t max);

// Gems to finish a job at once.
int32_t SpeedUpGems(const EconomyProfileV2& p, double remainingSeconds, double totalSeconds);

// The vouchers that pay for a service, from a table of the profile.
int32_t Vouchers(const std::vector<std::vector<int32_t>>& table, int32_t price);

}

}
