#include "meta/FirstWayHome.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "meta/Deeds.h"
#include "state/EconomyService.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/TransportV2.h"
#include "town/WorldMapRoute.h"

KIND(FirstWayHome, Component)
{
    FIELD(home);
}

void FirstWayHome::OnFrame()
{
    if (EconomyService::IsV2() || Deeds::Done(Deeds::CarSold) > 0) // there, the tutorial leads him
        return Destroy();
    const bool isOnHisWay = Deeds::Done(Deeds::CarBroughtHome) == 0;
    SceneObject* car = isOnHisWay ? TransportV2::DrivenCar() : nullptr;
    if (car && !car->Get<Hearthforge::CarInfoRandomizer>()->isPurchased)
        car = nullptr;
    WorldMapRoute* route = WorldMapRoute::instance.Get();
    if (car == led.Get() || !route)
        return;
    led = car;
    if (!car)
        return route->ClearRoute();
    route->SetRoute(home->Position(), Texts::GetOrTerm("DEALERSHIP"), 0, true);
    route->DrawAttention();
}
