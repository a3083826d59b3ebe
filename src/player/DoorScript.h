// A door that the player opens by hand; its clip player swings it.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class DoorScript final : public Component {
    MEMBERS_BY_NAME

public:
    bool isOpened = false;
    bool leftDoor = false; // hung at its left side, seen from outside
};

}
