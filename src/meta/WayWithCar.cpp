#include "meta/WayWithCar.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "packages/vehicle/CarController.h"
#include "player/tasks/NextStep.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskManager.h"
#include "player/tasks/TaskNeeds.h"
#include "player/yard/YardCleanupObjective.h"
#include "services/ServiceBay.h"
#include "state/EconomyService.h"
#include "town/TowingScript.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationBand.h"
#include "world/DayNightManager.h"

#include <algorithm>
#include <cmath>

KIND(WayWithCar, Component)
{
    FIELD(home);
    FIELD(bed);
}

using Hearthforge::ServiceBay;
using Hearthforge::TaskItem;
using Hearthforge::TaskManager;

static constexpr float SameWorkshop = 15; // m
static constexpr float AtGoal = 3;        // m: nobody serves a car before his door

static float Distance(const ServiceBay& bay, const SceneObject& place)
{
    return glm::distance(bay.Object().Position(), place.Position());
}

static SceneObject* BayAt(SceneObject& pin)
{
    const std::vector<ServiceBay*> bays = ServiceBay::All();
    const auto nearest =
        std::ranges::min_element(bays, {}, [&pin](const ServiceBay* bay) { return Distance(*bay, pin); });
    return nearest != bays.end() && Distance(**nearest, pin) < SameWorkshop ? &(*nearest)->Object() : &pin;
}

// Or on the lift beside it.
static bool StandsInBay(const SceneObject& car, const SceneObject& place)
{
    return std::ranges::any_of(ServiceBay::All(), [&](const ServiceBay* bay) {
        return bay->currentCar == &car && Distance(*bay, place) < SameWorkshop;
    });
}

bool WayWithCar::IsLeading()
{
    const WayWithCar* way = Find::First<WayWithCar>();
    return way && way->isLed;
}

static bool IsMoving()
{
    constexpr float Stands = 1; // km/h
    const CarController* car = CarController::ActivePlayerCar.Get();
    return car && std::abs(car->Speed()) >= Stands;
}

static bool IsNight()
{
    return DayNightManager::Instance && DayNightManager::Instance->isDark;
}

// He was told to take it along.
static bool IsToGoThere(const TaskItem& task)
{
    return task.ObjectiveName == TaskItem::Visit && task.ShowMarker;
}

// That wants this car somewhere else than at home.
static const TaskItem* TaskAway(const SceneObject& car)
{
    const TaskManager* tasks = TaskManager::Instance.Get();
    const TaskItem* task = tasks && !IsNight() ? tasks->InHand() : nullptr;
    return task && (Hearthforge::WantsCar(*task) || IsToGoThere(*task)) && Hearthforge::IsMeant(car, *task) &&
                   Find::Object(task->MarkerName)
               ? task
               : nullptr;
}

// In the second economy, the tutorial has led him.
static bool KnowsWayHome()
{
    constexpr int32_t SalesToKnowIt = 5;
    return EconomyService::IsV2() || Deeds::Done(Deeds::CarSold) >= SalesToKnowIt;
}

void WayWithCar::OnFrame()
{
    if (TutorialV2::Active())
        return;
    SceneObject* car = Hearthforge::TowingScript::BroughtCar();
    const WorldMapRoute* route = WorldMapRoute::instance.Get();
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    if (!route || !yard)
        return;
    const TaskItem* task = car ? TaskAway(*car) : nullptr;
    SceneObject* place = nullptr;
    if (task)
        place = BayAt(*Find::Object(task->MarkerName));
    else if (car && !KnowsWayHome())
        place = IsNight() ? bed.Get() : home.Get();
    const auto isThere = [&] {
        if (place == home)
            return yard->IsCarInDealershipArea(*car);
        return glm::distance(car->Position(), place->Position()) <=
                   (task ? AtGoal : route->arrivalDistance) ||
               (task && StandsInBay(*car, *place));
    };
    const bool isAway = place && !isThere();
    const bool getsIn = car && car != driven.Get();
    const bool isElsewhere = isLed && place != goal.Get(); // where he is led to
    const bool hasPassed = isPassing && isAway;
    driven = car;
    goal = place;
    if (isLed && !isAway)
        Arrive();
    isPassing = isPassing && !isAway && IsMoving();
    const bool hasChosen = route->HasRoute() && !(isElsewhere && route->IsLoud());
    if (isAway && (getsIn || isElsewhere || hasPassed) && !hasChosen)
        Lead(task);
}

void WayWithCar::Lead(const TaskItem* task)
{
    isLed = true;
    const char* name = goal == bed ? "HOME" : "DEALERSHIP";
    WorldMapRoute& route = *WorldMapRoute::instance;
    route.SetRoute(goal->Position(), Texts::GetOrTerm(task ? task->Place : name), task ? AtGoal : 0, true);
    route.DrawAttention();
    if (goal != bed) // when the band sends him there itself
        NotificationBand::SetObjective(
            Texts::GetOrTerm(task ? task->Description : "Drive it home to your yard"), "car");
}

void WayWithCar::Arrive()
{
    isLed = false;
    isPassing = true;
    if (WorldMapRoute::instance->IsLoud()) // or he has chosen another one on the way
        WorldMapRoute::instance->ClearRoute();
    NotificationBand::ClearObjective();
    YardCleanupObjective::Refresh(); // whose line it was
}
