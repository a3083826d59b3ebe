// At low quality the picture's short side has at most 720 pixels.
#pragma once

#include "engine/device/Screen.h"

namespace LowQualityResolution {

inline constexpr int LowLevel = 0;
inline constexpr int LowShortSide = 720;

Screen::Resolution Target(); // the size alone counts, the long side first
void Init();                 // follows the quality from now on
void Apply();

}
