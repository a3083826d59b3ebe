// The save of somebody who has sold a car, is through the tutorial and can pay for what he wants.
#pragma once

#include "play/Play.h"

inline Play::Save Experienced(const char* economy, const Play::Save& more = {})
{
    Play::Save save{{"EconomyVariant", economy}, {"CarsSold", 1}, {"Money", 90000},   {"Gems", 200},
                    {"PlayerLevel", 1},          {"Day", 2},      {"v2_tut_step", 16}};
    save.insert(save.end(), more.begin(), more.end()); // of two values for a key the later one holds
    return save;
}
