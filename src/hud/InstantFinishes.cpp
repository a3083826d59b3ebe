// Jobs under way that the player pays to have finished at once.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(CarRepairInstantButtons);
    FIELD(CarPaintInstantButtons);
    FIELD(AutomaticWashInstantButtons);
    FIELD(CarTuningInstantButtons);
    FIELD(CarRepairInstantCostTxt);
    FIELD(CarPaintInstantCostTxt);
    FIELD(AutomaticWashInstantCostTxt);
    FIELD(CarTuningInstantCostTxt);
}
