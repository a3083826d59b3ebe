// The places where the second economy offers cars.
#pragma once

#include <cstdint>

namespace Economy {

enum class MarketLocation : int32_t { Town, Main, City, Scrapyard, Auction, Highlands, Count };

}
