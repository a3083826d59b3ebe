#include "services/tuning/EngineUpgrade.h"

#include "engine/core/Members.h"
#include "services/GarageSpot.h"
#include "services/tuning/TuningMenu.h"
#include "state/cars/CarCustomization.h"
#include "ui/panels/MultipleSelection_Panel.h"

KIND(Hearthforge::EngineUpgrade, Component)
{
    FIELD(selectionPanel);
    FIELD(views);
    OPERATION(ShowPage);
}

namespace Hearthforge {

void EngineUpgrade::OnCreated()
{
    selectionPanel->OnChangedPanel = [this](int tab) {
        if (CarAt<GarageSpot>())
            TuningMenu::LookFrom(views.at(size_t(tab)));
    };
}

void EngineUpgrade::ShowPage(int32_t index)
{
    selectionPanel->SelectPanel(index);
}

// From now on the car drives with what was bought.
void EngineUpgrade::OnDisabled()
{
    const SceneObject* car = Object().EndsWithScene() ? nullptr : CarAt<GarageSpot>();
    if (!car)
        return;
    car->Get<CarCustomization>()->RefreshCar();
    TuningMenu::LookFrom("Car");
}

}
