#include "state/cars/CarPlate.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/Label.h"

KIND(Hearthforge::CarPlate, Component)
{
    FIELD(CarPlatetxt);
}

namespace Hearthforge {

void CarPlate::ChangePlateName()
{
    if (CarPlatetxt && Prefs::Has("drivername"))
        CarPlatetxt->SetText(Prefs::GetText("drivername"));
}

}
