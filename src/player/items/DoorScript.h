// A door that the player opens by hand; its clip player swings it. The leaves of a double door go together.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class DoorScript final : public Component {
    MEMBERS_BY_NAME

public:
    bool isLocked = false;
    bool giveLockMessage = false; // when he has no key to it
    bool isOpened = false;
    int32_t KeyID_ToOpen = 0;
    bool leftDoor = false; // hung at its left side, seen from outside
    double LastTimeTry = -1;

    void TryToOpen();
    void UnlockAndOpen();

private:
    DoorScript* Partner() const;
    void Swing();
    Routine OpenTheDoor();
};

}
