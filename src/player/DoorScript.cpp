/*
 * Makes the door's two flags known to the engine by name.
 */
#include "player/DoorScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::DoorScript, Component)
{
    FIELD(isOpened);
    FIELD(leftDoor);
}
