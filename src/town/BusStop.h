// The volume of a bus stop: whoever walks into it is asked where he wants to go.
#pragma once

#include "engine/core/Component.h"

class BusStop final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> LookAtTarget; // what travellers face when they arrive; none: the nearest place
};
