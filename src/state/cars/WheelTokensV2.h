// Turns of the prize wheel that the player may still take.
#pragma once

#include "startup/Analytics/EconReason.h"

#include <cstdint>

namespace WheelTokensV2 {

int32_t Count();
void Add(int32_t n, const EconReason& reason);
bool TryUse(); // false: there is none

}
