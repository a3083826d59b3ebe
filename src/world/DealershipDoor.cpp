#include "world/DealershipDoor.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Label.h"
#include "world/DealershipOpenSign.h"

KIND(DealershipDoor, Component)
{
    FIELD(DealershipNames);
    FIELD(DoorMesh);
    FIELD(LinkedDoors);
    FIELD(LinkedDoorMeshes);
    FIELD(LinkedDoorBlockers);
    FIELD(InteriorArea);
    FIELD(NightExitPoints);
    FIELD(OpenSigns);
}
