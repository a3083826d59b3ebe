#include "market/MarketNoticesV2.h"

#include "engine/text/Texts.h"
#include <fmt/format.h>

namespace MarketNoticesV2 {

std::string DayLabel(int32_t day)
{
    return fmt::format("{} {}", Texts::GetOrTerm("DAY"), day);
}

void AnnounceWhenFree() {}

}
