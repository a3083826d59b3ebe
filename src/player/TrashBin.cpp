#include "player/TrashBin.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"

KIND(TrashBin, Component)
{
    FIELD(lid);
    FIELD(lidAxis);
    FIELD(openAngle);
    FIELD(dropPoint);
    FIELD(interactTrigger);
}
