#include "meta/FirstWayHome.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "meta/Deeds.h"
#include "player/yard/YardCleanupObjective.h"
#include "state/EconomyService.h"
#include "town/TowingScript.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationBand.h"
#include "world/DayNightManager.h"

KIND(FirstWayHome, Component)
{
    FIELD(home);
    FIELD(bed);
}

bool FirstWayHome::IsLeading()
{
    const FirstWayHome* way = Find::First<FirstWayHome>();
    return way && way->isLed;
}

void FirstWayHome::OnFrame()
{
    constexpr int32_t SalesToKnowIt = 5;
    if (EconomyService::IsV2() || Deeds::Done(Deeds::CarSold) >= SalesToKnowIt)
        return Destroy(); // in the second economy, the tutorial leads him
    SceneObject* car = Hearthforge::TowingScript::BroughtCar();
    WorldMapRoute* route = WorldMapRoute::instance.Get();
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    if (!route || !yard)
        return;
    const bool isNight = DayNightManager::Instance && DayNightManager::Instance->isDark;
    const bool isAway =
        car && (isNight ? glm::distance(car->Position(), bed->Position()) > route->arrivalDistance
                        : !yard->IsCarInDealershipArea(*car));
    const bool getsIn = car && car != driven.Get();
    const bool isElsewhere = isLed && isNight != wasNight; // where he is led to
    driven = car;
    wasNight = isNight;
    if (isLed && !isAway) {
        isLed = false;
        if (route->IsLoud()) // or he has chosen another one on the way
            route->ClearRoute();
        NotificationBand::ClearObjective();
        YardCleanupObjective::Refresh(); // whose line it was
    }
    const bool hasChosen = route->HasRoute() && !(isElsewhere && route->IsLoud());
    if (!(getsIn || isElsewhere) || !isAway || hasChosen)
        return;
    isLed = true;
    route->SetRoute((isNight ? bed : home)->Position(), Texts::GetOrTerm(isNight ? "HOME" : "DEALERSHIP"), 0,
                    true);
    route->DrawAttention();
    if (!isNight) // when the band sends him to bed itself
        NotificationBand::SetObjective(Texts::GetOrTerm("Drive it home to your yard"), "car");
}
