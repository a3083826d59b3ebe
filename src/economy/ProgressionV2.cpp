#include "economy/ProgressionV2.h"

#include "economy/EconomyProfileV2.h"

#include <algorithm>

namespace Economy {

int32_t ProgressionV2::XpToNext(const EconomyProfileV2& p, int32_t level)
{
    const std::vector<int32_t>& curve = p.xp.levelCurve;
    if (curve.empty())
        return 100;
    const size_t index = static_cast<size_t>(std::max(level, 1)) - 1;
    return std::max(1, curve[std::min(index, curve.size() - 1)]);
}

int64_t ProgressionV2::TotalAt(const EconomyProfileV2& p, int32_t level)
{
    int64_t total = 0;
    for (int32_t l = 1; l < level; l++)
        total += XpToNext(p, l);
    return total;
}

LevelProgress ProgressionV2::FromTotal(const EconomyProfileV2& p, int64_t totalXp)
{
    int32_t level = 1;
    int64_t rest = std::max<int64_t>(0, totalXp);
    while (rest >= XpToNext(p, level))
        rest -= XpToNext(p, level++);
    return {level, static_cast<int32_t>(rest), XpToNext(p, level)};
}

void ProgressionV2::AddXp(const EconomyProfileV2& p, int32_t& level, int32_t& xp, int32_t gained)
{
    int64_t rest = int64_t{xp} + gained;
    while (rest >= XpToNext(p, level))
        rest -= XpToNext(p, level++);
    xp = static_cast<int32_t>(rest);
}

int32_t ProgressionV2::UpgradeXp(const EconomyProfileV2& p)
{
    return p.xp.upgrade;
}

}
