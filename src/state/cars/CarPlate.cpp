/*
 * Writes the player's name on the plate of an owned car, at the start and whenever
 * CarCustomization goes over its plates.
 */
#include "state/cars/CarPlate.h"

#include "engine/core/Members.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Label.h"
#include "startup/QorPlayerPref.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/OwnedCar.h"

KIND(Hearthforge::CarPlate, Component)
{
    FIELD(CarPlatetxt);
    FIELD(Board);
}

namespace Hearthforge {

void CarPlate::ChangePlateName()
{
    const auto car = Object().GetAbove<CarCustomization>(true);
    // Otherwise the plate keeps its text, as on a car that isn't in the save.
    if (CarPlatetxt && QorPlayerPref::DriverName.Exists() && car && OwnedCar(car->CarPrefId).Exists())
        CarPlatetxt->SetText(QorPlayerPref::DriverName.Get());
}

}
