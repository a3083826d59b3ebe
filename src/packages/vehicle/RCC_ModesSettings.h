// How all cars shift and sound in each mode, but for those that have settings of their own.
#pragma once

#include "packages/vehicle/RCC_CarModes.h"

namespace RCCExtensions {

struct RCC_ModesSettings {
    RCC_CarModes::Mode normalMode;
    RCC_CarModes::Mode sportMode = RCC_CarModes::Mode::Sport();
    int32_t driftBehaviourIndex = 2;

    static const RCC_ModesSettings& Instance();
};

}
