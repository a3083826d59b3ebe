// How many frames a second the player wants.
#pragma once

#include <cstdint>

namespace GameFrameRate {

inline constexpr int32_t Options[] = {30, 60, 120};
inline constexpr int32_t Default = 30;

int32_t Current();
void Apply();
int32_t Next(); // takes the next option, and tells which it is

}
