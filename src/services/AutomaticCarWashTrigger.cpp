#include "services/AutomaticCarWashTrigger.h"

#include "engine/core/Members.h"

KIND(Hearthforge::AutomaticCarWashTrigger, Hearthforge::ServiceBay)
{
    FIELD(CarSpot);
    FIELD(CarExitSpot);
    FIELD(CarAutomaticWashTechnician);
    FIELD(SmokeSteam);
    FIELD(useSteam);
    FIELD(RotativeBrushes);
    FIELD(CharacterExitSpot);
}

Ref<Hearthforge::AutomaticCarWashTrigger> Hearthforge::AutomaticCarWashTrigger::instance;

void Hearthforge::AutomaticCarWashTrigger::StartAutomaticWash()
{
    if (currentCar)
        TakeIn();
}
