#include "services/tuning/PlatesManager.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/TextField.h"
#include "services/GarageSpot.h"
#include "services/tuning/PlateRow.h"
#include "services/tuning/TuningMenu.h"
#include "startup/QorPlayerPref.h"
#include "state/cars/CarCustomization.h"
#include "trading/ShowroomParkingSpots.h"

KIND(Hearthforge::PlatesManager, Component)
{
    FIELD(PlateNameInput);
    OPERATION(SavePlatesName);
    OPERATION(ForceGoBack);
}

static constexpr const char* NameOfTheNameless = "Dealer 26";

namespace Hearthforge {

void PlatesManager::OnEnabled()
{
    if (!CarAt<GarageSpot>())
        return;
    TuningMenu::LookFrom("Rear");
    PlateNameInput->SetText(QorPlayerPref::DriverName.Get());
}

void PlatesManager::OnDisabled()
{
    if (CarAt<GarageSpot>() && !Object().EndsWithScene())
        TuningMenu::LookFrom("Car");
}

void PlatesManager::SavePlatesName()
{
    const std::string& typed = PlateNameInput->Text();
    QorPlayerPref::DriverName.Set(typed.empty() || typed == " " ? NameOfTheNameless : typed);
    Prefs::Save();
    PlateNameInput->SetText(QorPlayerPref::DriverName.Get());
    ShowOnAllCars();
    for (PlateRow* row : Object().GetAllBelow<PlateRow>())
        row->UpdatePrices();
}

void PlatesManager::ShowOnAllCars()
{
    for (const SceneObject* car : ShowroomParkingSpots::instance->GetOwnedCars())
        car->Get<CarCustomization>()->ChangePlateMaterial();
}

// Whoever has typed a name wants it on his cars, whatever way he goes on.
void PlatesManager::ForceGoBack()
{
    if (PlateNameInput->Text() != QorPlayerPref::DriverName.Get())
        SavePlatesName();
    Object().GetAbove<TuningMenu>()->ShowMenu();
}

}
