// Changes the gears of the car that the player drives, for those who do it by hand.
#pragma once

#include "engine/core/Component.h"

class GearButtons final : public Component {
    MEMBERS_BY_NAME
};
