/*
 * Prices the work on cars and its duration from the profile's rates, without keeping state. Repair
 * and TouchUp both sum over the parts through ByPart with their own rates, and FullRepaint builds
 * on Wash. Many coin prices end in R, which brings them to the profile's price step; Refuel gives
 * whole coins, and ScrapRefund and FullRepaintBonus stay unrounded.
 */
#include "economy/ServicesV2.h"

#include "base/Rounding.h"
#include "economy/BuyNegotiationV2.h"
#include "economy/CarValueV2.h"
#include "economy/EconomyProfileV2.h"

#include <algorithm>

namespace Economy {

int32_t ServicesV2::R(const EconomyProfileV2& p, double v)
{
    return CarValueV2::Round(v, p.price.round);
}

int32_t ServicesV2::Wash(const EconomyProfileV2& p, int32_t max)
{
    return R(p, p.wash.base + p.wash.rate * max);
}

bool ServicesV2::CanWash(const EconomyProfileV2& p, double dirt)
{
    return dirt >= p.wash.dirtMin;
}

int32_t ServicesV2::Refuel(const EconomyProfileV2& p, double fuel)
{
    // A missing share of 0.25 at a full tank cost of 200 gives 50; a negative share costs nothing.
    return SaturateToInt32(RoundHalfToEven(std::max(0.0, fuel) * p.fuel.fullTankCost));
}

double ServicesV2::ByPart(const PartRates& rates, int32_t max, const PartsV2& parts)
{
    double price = 0;
    // A rate of 0.1, a max of 10000 and a part at 0.5 add 500. The sum stays unrounded so that the
    // callers round only once.
    for (int32_t i = 0; i < PartsV2::Count; i++)
        price += PartsV2::Rate(rates, i) * max * parts[i];
    return price;
}

int32_t ServicesV2::Repair(const EconomyProfileV2& p, int32_t max, const PartsV2& body)
{
    return R(p, ByPart(p.repair.rate, max, body));
}

int32_t ServicesV2::RepairSeconds(const EconomyProfileV2& p, const PartsV2& body)
{
    // Multiplied as double, so a large product is limited by SaturateToInt32 and doesn't overflow
    // first.
    return SaturateToInt32(static_cast<double>(p.repair.secPerPart) * body.Worn());
}

int32_t ServicesV2::TouchUp(const EconomyProfileV2& p, int32_t max, const PartsV2& coat)
{
    return R(p, ByPart(p.touchUp.rate, max, coat));
}

int32_t ServicesV2::TouchUpSeconds(const EconomyProfileV2& p, int32_t parts)
{
    return SaturateToInt32(static_cast<double>(p.touchUp.secPerPart) * parts);
}

int32_t ServicesV2::FullRepaint(const EconomyProfileV2& p, int32_t max, double dirt)
{
    const double paint = R(p, p.repaint.rate * max);
    const bool isDirty = dirt > p.repaint.cleanupDirtMin;
    // Dirt exactly at the limit adds nothing. The cleanup is rounded to whole coins and not to the
    // price step, so the total may fall between steps.
    const double cleanup = isDirty ? RoundHalfToEven(p.repaint.cleanupMult * Wash(p, max)) : 0;
    return SaturateToInt32(paint + cleanup);
}

double ServicesV2::FullRepaintBonus(const EconomyProfileV2& p, int32_t max)
{
    return p.repaint.valueBonus * max;
}

int32_t ServicesV2::RemoveRust(const EconomyProfileV2& p, int32_t max)
{
    return R(p, p.rust.rate * max);
}

double ServicesV2::ScrapRefund(const EconomyProfileV2& p, int32_t buyPrice)
{
    return p.wreck.scrapRate * buyPrice;
}

int32_t ServicesV2::Tow(const EconomyProfileV2& p, int32_t max)
{
    return R(p, p.tow.base + p.tow.rate * max);
}

int32_t ServicesV2::SpeedUpGems(const EconomyProfileV2& p, double remainingSeconds, double totalSeconds)
{
    // A job without duration costs nothing, and the division below is avoided.
    if (totalSeconds <= 0)
        return 0;
    // The price follows the time left: half the time at 10 gems passes 5 to GemsUp.
    return BuyNegotiationV2::GemsUp(p, std::max(0.0, remainingSeconds) * p.speedUp.gems / totalSeconds);
}

int32_t ServicesV2::Vouchers(const std::vector<std::vector<int32_t>>& table, int32_t price)
{
    const auto isRow = [](const std::vector<int32_t>& row) { return row.size() >= 2; };
    // A row is a price limit and its vouchers. With {1000, 1} and {5000, 2}, a price of 1000 takes
    // 1 and 3000 takes 2. The first match counts, so limits must ascend; rows with fewer than two
    // numbers are skipped.
    for (const std::vector<int32_t>& row : table) {
        if (isRow(row) && row[0] >= price)
            return row[1];
    }
    // Prices above all limits use the last row; without a usable one the answer is 1.
    return !table.empty() && isRow(table.back()) ? table.back()[1] : 1;
}

}
