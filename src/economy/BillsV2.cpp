/*
 * Adds rent by office level, a fixed sum per car and a tax on yesterday's sales, once the first
 * `reliefDays` days are over.
 */
#include "economy/BillsV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"

#include <algorithm>

namespace Economy {

int32_t BillsV2::Daily(const EconomyProfileV2& p, int32_t officeLevel, int32_t carsOwned,
                       int32_t salesYesterday, int32_t dayIndex)
{
    if (dayIndex < p.bills.reliefDays)
        return 0;
    const int32_t highest = static_cast<int32_t>(p.bills.officeRent.size()) - 1;
    // Levels outside the table take its nearest end: with three rents, level 5 pays the last.
    const double rent = p.bills.officeRent.at(std::max(0, std::min(officeLevel, highest)));
    const double insurance = static_cast<double>(p.bills.perCar) * carsOwned;
    const double tax = RoundHalfToEven(p.bills.salesTax * salesYesterday);
    return SaturateToInt32(rent + insurance + tax);
}

}
