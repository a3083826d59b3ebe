#include "ui/menus/CarSelectPrefab.h"

#include "engine/core/Members.h"
#include "engine/ui/Picture.h"
#include "ui/menus/CarSelection.h"

KIND(CarSelectPrefab, Component)
{
    FIELD(NewCarIcon);
    FIELD(Selected);
    FIELD(CarTierImage);
    OPERATION(SelectCarNow);
}

void CarSelectPrefab::SelectCarNow()
{
    if (CarSelection::instance)
        CarSelection::instance->Select(selectedCarIndex, carPrefId);
}
