// Which release of the game this is.
#pragma once

#include <cstdint>

namespace AppVersion {

inline constexpr int32_t Code = 1; // one more with each release
inline constexpr const char* Name = "1.0";

}
