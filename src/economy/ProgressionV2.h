// Experience and the levels that it gives.
#pragma once

#include <cstdint>

namespace Economy {

struct EconomyProfileV2;

struct LevelProgress {
    int32_t level = 1;
    int32_t into = 0; // experience earned since the level began
    int32_t need = 0; // experience from this level to the next
};

namespace ProgressionV2 {

int32_t XpToNext(const EconomyProfileV2& p, int32_t level);
int64_t TotalAt(const EconomyProfileV2& p, int32_t level); // where the level begins
LevelProgress FromTotal(const EconomyProfileV2& p, int64_t totalXp);

// Adds experience within a level, which may pass several levels.
void AddXp(const EconomyProfileV2& p, int32_t& level, int32_t& xp, int32_t gained);

int32_t UpgradeXp(const EconomyProfileV2& p); // for improving a building

}

}
