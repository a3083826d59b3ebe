// The dealership's daily bill.
#pragma once

#include <cstdint>

namespace Economy {

struct EconomyProfileV2;

namespace BillsV2 {

// Gives 0 while `dayIndex` is below the profile's `reliefDays`; too large a total is held at the
// type's limit.
int32_t Daily(const EconomyProfileV2& p, int32_t officeLevel, int32_t carsOwned, int32_t salesYesterday,
              int32_t dayIndex);

}

}
