#include "state/cars/CarPlate.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "startup/QorPlayerPref.h"

KIND(Hearthforge::CarPlate, Component)
{
    FIELD(CarPlatetxt);
}

namespace Hearthforge {

void CarPlate::ChangePlateName()
{
    if (CarPlatetxt && QorPlayerPref::DriverName.Exists())
        CarPlatetxt->SetText(QorPlayerPref::DriverName.Get());
}

}
