#include "services/ShowDamages.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "services/LiftStationSpot.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/ConditionDial.h"
#include "trading/DamageMarkers.h"

using Hearthforge::LiftStationSpot;

KIND(ShowDamages, Component)
{
    FIELD(dial);
    FIELD(markers);
}

void ShowDamages::OnEnabled()
{
    const LiftStationSpot* lift = LiftStationSpot::instance.Get();
    const Hearthforge::CarInfoRandomizer* car = lift ? ServicePrices::Info(lift->currentCar.Get()) : nullptr;
    if (!car)
        return;
    dial->Show(car->damage / 10.0);
    markers->ShowDamage(car->damage);
}
