// A board that two blows of the hammer knock off.
#pragma once

#include "engine/core/Component.h"

class HammerKnock final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> visual; // the board
};
