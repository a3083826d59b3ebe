/*
 * Computes prices and wear from the profile's rates and a car's state. Only `Crash` changes a car;
 * the rest return numbers for the caller to store or charge.
 */
#include "economy/CarValueV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"

#include <algorithm>

namespace Economy {

double CarValueV2::Value(const EconomyProfileV2& p, int32_t max, const CarStateV2& s)
{
    return s.bonus + (p.value.floor + p.value.conditionWeight * s.Condition()) * max;
}

int32_t CarValueV2::Ask(const EconomyProfileV2& p, int32_t max, const CarStateV2& s)
{
    return Round((p.ask.floor + p.ask.conditionWeight * s.Condition()) * max, p.ask.round);
}

int32_t CarValueV2::Round(double v, int32_t to)
{
    // Steps below 2 need no scaling, and this also keeps 0 from dividing. 12345 to tens is 1234.5,
    // then 1234, so 12340.
    return SaturateToInt32(to < 2 ? RoundHalfToEven(v) : RoundHalfToEven(v / to) * to);
}

double CarValueV2::DirtNow(const EconomyProfileV2& p, double storedDirt, double storedAtGameMinute,
                           double nowGameMinute, bool driving)
{
    const double perHour = driving ? p.wear.dirtPerHourDriving : p.wear.dirtPerHourParked;
    const double minutes = std::max(0.0, nowGameMinute - storedAtGameMinute);
    return std::min(1.0, storedDirt + minutes / 60 * perHour);
}

double CarValueV2::CrashDamage(const EconomyProfileV2& p, double kmh, double lessDamage)
{
    const double slowest = p.wear.crashMinKmh;
    if (slowest <= 0 || kmh < slowest)
        return 0;
    // With a minimum of 50, 75 km/h gives 0.5, and anything up to 62.5 gives 0.25.
    const double severity = std::clamp((kmh - slowest) / slowest, 0.25, 1.0);
    return (1 - lessDamage) * severity * p.wear.crashPartDamage;
}

double CarValueV2::Crash(CarStateV2& s, int32_t part, double added)
{
    const double before = s.body.Mean();
    s.body[part] = std::min(1.0, s.body[part] + std::max(0.0, added));
    // Less than `added` would suggest if the part reached 1.
    return s.body.Mean() - before;
}

double CarValueV2::FuelUsed(const EconomyProfileV2& p, double km, double efficiency)
{
    return (1 - efficiency) * std::max(0.0, km) * p.wear.fuelPerKm;
}

}
