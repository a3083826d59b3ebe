// What the HUD still shows while somebody has stopped the player.
#pragma once

#include "engine/core/ValueTypes.h"

enum class HudBehind : int32_t {
    Nothing,
    Map, // he drives
    All
};
ENUM_NAMES(HudBehind, {"Nothing", HudBehind::Nothing}, {"Map", HudBehind::Map}, {"All", HudBehind::All});
