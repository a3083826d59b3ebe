/*
 * Carries an old save's experience over to the second economy's level curve. Run converts only
 * when the stored version is 0 or less, then stores the current version, which keeps a later run
 * from converting again.
 */
#include "economy/SaveMigrationV2.h"

#include "base/Rounding.h"
#include "economy/ProgressionV2.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Economy::SaveMigrationV2 {

int32_t Run(IPrefs& prefs, const EconomyProfileV2& p)
{
    const int32_t found = prefs.GetInt(VersionKey, 0);
    if (found >= Current)
        return found;
    // Versions 1 to 4 skip the conversion and only get the new number.
    if (found <= 0)
        XpToLevelCurve(prefs, p);
    prefs.SetInt(VersionKey, Current);
    return found;
}

void XpToLevelCurve(IPrefs& prefs, const EconomyProfileV2& p)
{
    const int32_t legacy = prefs.GetInt(ExperienceKey, 0);
    if (legacy > 0)
        prefs.SetInt(ExperienceKey, SaturateToInt32(static_cast<double>(ConvertLegacyXp(p, legacy))));
}

int32_t LegacyXpToNext(int32_t level)
{
    return SaturateToInt32(RoundHalfToEven(LegacyLevelBase * std::pow(LegacyLevelGrowth, level - 1)));
}

int64_t ConvertLegacyXp(const EconomyProfileV2& p, int64_t legacyTotal)
{
    int64_t rest = std::clamp<int64_t>(legacyTotal, 0, std::numeric_limits<int32_t>::max()); // as it was kept
    int32_t level = 1;
    while (rest >= LegacyXpToNext(level))
        rest -= LegacyXpToNext(level++);
    // A legacy total of 1207 is level 2 with 207 of 1035, so a fifth of the new level 2 is added
    // to its start.
    const double part = static_cast<double>(rest) / LegacyXpToNext(level);
    // Rounded down, the part stays below the need, so the level can't change.
    const double into = std::floor(part * ProgressionV2::XpToNext(p, level));
    return ProgressionV2::TotalAt(p, level) + static_cast<int64_t>(into);
}

}
