#include "state/Progress.h"

#include "economy/ProgressionV2.h"
#include "state/EconomyService.h"

#include <algorithm>
#include <limits>

static constexpr int32_t MostExperience = std::numeric_limits<int32_t>::max();
static constexpr int32_t HighestLevel = 25; // of the first economy, with all that experience

int32_t Progress::Level()
{
    const int32_t level = Prefs::GetInt(LevelKey);
    if (!EconomyService::IsV2())
        return std::clamp(level, 0, HighestLevel);
    return std::clamp(level, 1,
                      Economy::ProgressionV2::FromTotal(EconomyService::Profile(), MostExperience).level);
}

void Progress::SetLevel(int32_t level)
{
    Prefs::SetInt(LevelKey, level);
}
