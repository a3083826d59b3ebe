// The album of all models that the player has sold in the second economy.
#pragma once

#include <cstdint>

namespace CollectionV2 {

void Sold(int32_t carId);

}
