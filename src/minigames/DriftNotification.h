// What the drift that is being driven has earned.
#pragma once

#include <cstdint>

namespace DriftNotification {

inline int32_t TelemetrySessionCoins = 0;

}
