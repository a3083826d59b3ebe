// How far the second economy's tutorial has come.
#pragma once

#include <cstdint>

namespace TutorialV2 {

inline constexpr int32_t Done = 16;

int32_t Step();
inline bool Active()
{
    return Step() < Done;
}

}
