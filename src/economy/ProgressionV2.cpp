/*
 * Converts experience to levels and back along the profile's curve, whose last entry also serves
 * the levels beyond it. FromTotal climbs from level 1 and AddXp from the caller's level, both
 * through Climb, while TotalAt goes the other way. Loops run only along the curve; one division or
 * multiplication covers what lies past it, so a very high level costs no extra time.
 */
#include "economy/ProgressionV2.h"

#include "base/Rounding.h"
#include "economy/EconomyProfileV2.h"

#include <algorithm>
#include <limits>

namespace Economy {

int32_t ProgressionV2::XpToNext(const EconomyProfileV2& p, int32_t level)
{
    const std::vector<int32_t>& curve = p.xp.levelCurve;
    if (curve.empty())
        return 100;
    const size_t index = static_cast<size_t>(std::max(level, 1)) - 1;
    // At least 1, because Climb divides by this number.
    return std::max(1, curve[std::min(index, curve.size() - 1)]);
}

// The level from which on all need the same: saves may hold any level, and nobody can count that far.
static int32_t LastOfCurve(const EconomyProfileV2& p)
{
    return std::max(1, static_cast<int32_t>(p.xp.levelCurve.size()));
}

int64_t ProgressionV2::TotalAt(const EconomyProfileV2& p, int32_t level)
{
    const int32_t last = LastOfCurve(p);
    int64_t total = 0;
    for (int32_t l = 1; l < std::min(level, last); l++)
        total += XpToNext(p, l);
    return total + int64_t{XpToNext(p, last)} * std::max(0, level - last);
}

// Passes the levels that this experience is enough for, and returns what is left of it.
static int32_t Climb(const EconomyProfileV2& p, int32_t& level, int64_t xp)
{
    while (level < LastOfCurve(p) && xp >= ProgressionV2::XpToNext(p, level))
        xp -= ProgressionV2::XpToNext(p, level++);
    const int64_t need = ProgressionV2::XpToNext(p, level);
    if (xp >= need) {
        // With 1250 left and a need of 500 this passes 2 levels and keeps 250. The limit stops the
        // level at the largest int32_t.
        const int64_t passed = std::min<int64_t>(xp / need, std::numeric_limits<int32_t>::max() - level);
        level += static_cast<int32_t>(passed);
        xp -= passed * need;
    }
    return SaturateToInt32(static_cast<double>(xp));
}

LevelProgress ProgressionV2::FromTotal(const EconomyProfileV2& p, int64_t totalXp)
{
    int32_t level = 1;
    const int32_t into = Climb(p, level, std::max<int64_t>(0, totalXp));
    return {level, into, XpToNext(p, level)};
}

void ProgressionV2::AddXp(const EconomyProfileV2& p, int32_t& level, int32_t& xp, int32_t gained)
{
    // The sum is made in 64 bits so that it can't overflow. A negative gain takes no level back.
    xp = Climb(p, level, int64_t{xp} + gained);
}

int32_t ProgressionV2::UpgradeXp(const EconomyProfileV2& p)
{
    return p.xp.upgrade;
}

}
