#include "market/MarketNoticesV2.h"

#include <fmt/format.h>

namespace MarketNoticesV2 {

std::string DayLabel(int32_t day)
{
    return fmt::format("DAY {}", day);
}

void AnnounceWhenFree() {}

}
