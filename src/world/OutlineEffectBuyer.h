// Makes a thing glow while it is on, so that the player finds it.
#pragma once

#include "engine/core/Component.h"

class OutlineEffectBuyer final : public Component {
    MEMBERS_BY_NAME
};
