// Where the sellers of the town's main market stand in the second economy.
#pragma once

#include "engine/core/Math.h"
#include "engine/core/Ref.h"

#include <vector>

class SellerCarSpawn;

namespace MainMarketLayoutV2 {

inline constexpr int32_t TentSlot = 6; // of the last seller

const Vec3& Slot(int32_t slot); // x, yaw in degrees, z
double GateDistance(int32_t slot);
float GroundHeight(const std::vector<Ref<SellerCarSpawn>>& sellers); // the one that most of them stand on

void Apply(const std::vector<Ref<SellerCarSpawn>>& sellers);

}
