// Services that one pays for, each in any of four ways.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(repairCost);
    FIELD(carWashCost);
    FIELD(carDetailingCost);
    FIELD(GasStationFuelPopup);
    FIELD(WashingStationPopup);
    FIELD(AutomaticCarWashPopup);
    FIELD(CarRepairPopup);
    FIELD(CarDetailingPopup);
    FIELD(CarInspectionPopup);
    FIELD(PreBargainPopup);
    FIELD(BuyerPreBargainPopup);
    FIELD(BargainPopup);
    FIELD(BuyerBargainPopup);
    FIELD(GasPrice);
    FIELD(FreeRefuelling);
    FIELD(CarWashPrice);
    FIELD(FreeCarWashTxt);
    FIELD(CarAutoWashCostTxt);
    FIELD(FreeCarAutoWashTxt);
    FIELD(CarRepairCostTxt);
    FIELD(CarRepairTotalCostTxt);
    FIELD(FreeCarRepairTxt);
    FIELD(CarDetailingCostTxt);
    FIELD(FreeCarDetailingTxt);
    FIELD(FreeInspections);
    FIELD(InspectionPriceBtntxt);
    FIELD(InspectionPriceSimpletxt);
}
