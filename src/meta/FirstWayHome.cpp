#include "meta/FirstWayHome.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "meta/Deeds.h"
#include "packages/vehicle/CarController.h"
#include "player/yard/YardCleanupObjective.h"
#include "state/EconomyService.h"
#include "town/TowingScript.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationBand.h"
#include "world/DayNightManager.h"

#include <cmath>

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

static bool IsMoving()
{
    constexpr float Stands = 1; // km/h
    const CarController* car = CarController::ActivePlayerCar.Get();
    return car && std::abs(car->Speed()) >= Stands;
}

void FirstWayHome::OnFrame()
{
    constexpr int32_t SalesToKnowIt = 5;
    if (EconomyService::IsV2() || Deeds::Done(Deeds::CarSold) >= SalesToKnowIt)
        return Destroy(); // in the second economy, the tutorial leads him
    SceneObject* car = Hearthforge::TowingScript::BroughtCar();
    const WorldMapRoute* route = WorldMapRoute::instance.Get();
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    if (!route || !yard)
        return;
    const bool isNight = DayNightManager::Instance && DayNightManager::Instance->isDark;
    const bool isAway =
        car && (isNight ? glm::distance(car->Position(), bed->Position()) > route->arrivalDistance
                        : !yard->IsCarInDealershipArea(*car));
    const bool getsIn = car && car != driven.Get();
    const bool isElsewhere = isLed && isNight != wasNight; // where he is led to
    const bool hasPassed = isPassing && isAway;
    driven = car;
    wasNight = isNight;
    if (isLed && !isAway)
        Arrive();
    isPassing = isPassing && !isAway && IsMoving();
    const bool hasChosen = route->HasRoute() && !(isElsewhere && route->IsLoud());
    if (isAway && (getsIn || isElsewhere || hasPassed) && !hasChosen)
        Lead(isNight);
}

void FirstWayHome::Lead(bool isNight)
{
    isLed = true;
    WorldMapRoute& route = *WorldMapRoute::instance;
    route.SetRoute((isNight ? bed : home)->Position(), Texts::GetOrTerm(isNight ? "HOME" : "DEALERSHIP"), 0,
                   true);
    route.DrawAttention();
    if (!isNight) // when the band sends him to bed itself
        NotificationBand::SetObjective(Texts::GetOrTerm("Drive it home to your yard"), "car");
}

void FirstWayHome::Arrive()
{
    isLed = false;
    isPassing = true;
    if (WorldMapRoute::instance->IsLoud()) // or he has chosen another one on the way
        WorldMapRoute::instance->ClearRoute();
    NotificationBand::ClearObjective();
    YardCleanupObjective::Refresh(); // whose line it was
}
