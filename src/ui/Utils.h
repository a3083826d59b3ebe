// All amounts that players see are written in one way.
#pragma once

#include <cstdint>
#include <string>

namespace Utils {

std::string FormatPrice(int64_t price, bool bold); // 36.000

}
