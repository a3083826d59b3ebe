#include "services/MechanicController.h"

#include "engine/core/Members.h"

KIND(Hearthforge::MechanicController, Component)
{
    FIELD(initialPos);
    FIELD(repairTarget);
}
