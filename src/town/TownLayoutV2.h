// Where the village's sellers stand in the second economy.
#pragma once

#include "engine/core/Ref.h"

#include <cstdint>
#include <vector>

class SellerCarSpawn;

namespace TownLayoutV2 {

inline constexpr int32_t StarterSlot = 8; // the first car that a newcomer buys stands here

// The slot of each of so many sellers; -1: he stays where the scene has him. A starter of -1 is none.
std::vector<int32_t> Assign(int32_t sellers, int32_t starter);
void Apply(const std::vector<Ref<SellerCarSpawn>>& sellers, int32_t starter);

}
