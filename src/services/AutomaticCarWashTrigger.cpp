#include "services/AutomaticCarWashTrigger.h"

#include "engine/core/Members.h"

KIND(Hearthforge::AutomaticCarWashTrigger, Component)
{
    FIELD(CarSpot);
    FIELD(CarExitSpot);
    FIELD(CarAutomaticWashTechnician);
    FIELD(SmokeSteam);
    FIELD(useSteam);
    FIELD(RotativeBrushes);
    FIELD(CharacterExitSpot);
}
