// What the night and the day have brought.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(SleepingPopup);
    FIELD(SleepingTotalCarsSold);
    FIELD(SleepingTotalPrice);
    FIELD(SleepingDealershipPassivePrice);
    FIELD(SleepingDealershipFreeNegociations);
    FIELD(SleepingDealershipFreeRepairs);
    FIELD(SleepingHouseCarWash);
    FIELD(SleepingHouseInspections);
    FIELD(SleepingDealershipPassivePriceTxt);
    FIELD(SleepingDealershipFreeNegociationsTxt);
    FIELD(SleepingDealershipFreeRepairsTxt);
    FIELD(SleepingHouseCarWashTxt);
    FIELD(SleepingHouseInspectionsTxt);
}
