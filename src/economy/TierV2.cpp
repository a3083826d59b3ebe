#include "economy/TierV2.h"

#include "base/Unicode.h"

#include <algorithm>

namespace Economy {

static constexpr std::string_view Letters = "ABCDEFG";

std::string_view TiersV2::Letter(TierV2 tier)
{
    return Letters.substr(static_cast<size_t>(tier), 1);
}

bool TiersV2::TryParse(std::string_view s, TierV2& tier)
{
    tier = TierV2::A;
    s = Trim(s);
    if (s.size() != 1)
        return false;
    const bool isLower = s[0] >= 'a' && s[0] <= 'z';
    const size_t index = Letters.find(isLower ? static_cast<char>(s[0] - 'a' + 'A') : s[0]);
    if (index == Letters.npos)
        return false;
    tier = static_cast<TierV2>(index);
    return true;
}

size_t TiersV2::Row(TierV2 tier, size_t rows)
{
    const size_t row = static_cast<size_t>(std::min(tier, HighestNormal));
    return rows == 0 ? 0 : std::min(row, rows - 1);
}

}
