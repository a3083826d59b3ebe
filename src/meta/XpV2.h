// The one way to experience in the second economy.
#pragma once

#include <cstdint>

namespace XpV2 {

void Grant(int32_t xp); // nothing in the first economy
bool Granting();        // while it does

}
