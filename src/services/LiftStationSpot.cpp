#include "services/LiftStationSpot.h"

#include "engine/anim/Animator.h"
#include "engine/core/Members.h"

KIND(Hearthforge::LiftStationSpot, Component)
{
    FIELD(LiftAnimation);
    FIELD(UnlockLevel);
    FIELD(CarMechanic);
    FIELD(CarSpot);
    FIELD(CharacterExitSpot);
    FIELD(TowTruckSpot);
}
