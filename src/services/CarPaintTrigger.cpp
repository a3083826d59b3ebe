#include "services/CarPaintTrigger.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarPaintTrigger, Hearthforge::ServiceBay)
{
    FIELD(CarGarageSpot);
    FIELD(CarExitSpot);
    FIELD(PaintCamera);
    FIELD(PaintTuningPopup);
    FIELD(CarPainter);
    FIELD(SmokeSteam);
}

Ref<Hearthforge::CarPaintTrigger> Hearthforge::CarPaintTrigger::instance;
