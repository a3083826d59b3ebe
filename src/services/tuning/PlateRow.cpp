#include "services/tuning/PlateRow.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "services/tuning/PlatesManager.h"
#include "startup/QorPlayerPref.h"
#include "state/cars/CarPlate.h"

#include <fmt/format.h>

KIND(Hearthforge::PlateRow, Component)
{
    FIELD(PlatesNbr);
    FIELD(PlatesImage);
    FIELD(CarPlatetxt);
    FIELD(SelectedObj);
    FIELD(PriceObj);
    OPERATION(BuyPlate);
}

namespace Hearthforge {

void PlateRow::UpdatePrices()
{
    const bool isChosen = CarPlate::Style.Exists() && CarPlate::Style.Get() == PlatesNbr;
    PlatesImage->SetSprite(Sprites::Named(fmt::format("TuningParts/Plates/plate{}", PlatesNbr)));
    HudPart::Write(CarPlatetxt, QorPlayerPref::DriverName.Get());
    HudPart::Show(SelectedObj, isChosen);
    HudPart::Show(PriceObj, !isChosen);
}

void PlateRow::BuyPlate()
{
    CarPlate::Style.Set(PlatesNbr);
    Prefs::Save();
    PlatesManager::ShowOnAllCars();
    for (PlateRow* each : Object().Parent()->GetAllBelow<PlateRow>())
        each->UpdatePrices();
    GameCanvas::Instance->Show_Warning_Not("Succesfully applied new Car Plates!", true);
}

}
