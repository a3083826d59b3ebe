#include "meta/WayWithCar.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "meta/TutorialV2.h"
#include "player/tasks/NextStep.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskManager.h"
#include "player/tasks/TaskWay.h"
#include "player/yard/YardCleanupObjective.h"
#include "services/ServiceBay.h"
#include "town/InsideDealershipCollider.h"
#include "town/TowingScript.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationBand.h"

#include <algorithm>

KIND(WayWithCar, Component)
{
    FIELD(home);
    FIELD(bed);
}

using Hearthforge::NextStep;
using Hearthforge::ServiceBay;
using Hearthforge::TaskItem;
using Hearthforge::TaskManager;
namespace TaskWay = Hearthforge::TaskWay;

static constexpr float SameWorkshop = 15; // m
static constexpr float AtDoor = 3;        // m: nobody serves a car before it
static constexpr float AtStart = 8;       // m: nor does a race begin

static float Distance(const ServiceBay& bay, const SceneObject& place)
{
    return glm::distance(bay.Object().Position(), place.Position());
}

static SceneObject* BayAt(SceneObject& place)
{
    const std::vector<ServiceBay*> bays = ServiceBay::All();
    const auto nearest =
        std::ranges::min_element(bays, {}, [&place](const ServiceBay* bay) { return Distance(*bay, place); });
    return nearest != bays.end() && Distance(**nearest, place) < SameWorkshop ? &(*nearest)->Object()
                                                                              : nullptr;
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

// Where one drives to for the next step.
WayWithCar::Goal WayWithCar::Next(const SceneObject& car) const
{
    constexpr float AtHome = 60; // m
    const TaskManager& tasks = *TaskManager::Instance;
    const NextStep next = NextStep::Of(tasks, tasks.InHand());
    const TaskItem* task = next.instead ? next.instead : tasks.InHand();
    if (!next.place || !task || next.isAwaited)
        return {};
    const std::string text = Texts::GetOrTerm(task->Description);
    const float near = WorldMapRoute::instance->arrivalDistance;
    const bool isInYard = ShowroomParkingSpots::instance->IsCarInDealershipArea(car);
    if (isInYard && !TaskWay::WantsCar(*task))
        return {}; // it is to be sold here
    if (glm::distance(next.place->Position(), bed->Position()) < AtHome)
        return {bed, Texts::GetOrTerm("HOME"), "", glm::distance(car.Position(), bed->Position()) <= near};
    if (InsideDealershipCollider::instance->Contains(next.place->Position()))
        return {home, Texts::GetOrTerm("DEALERSHIP"), text, isInYard};
    const std::string name = Texts::GetOrTerm(next.name.empty() ? task->Place : next.name);
    if (SceneObject* bay = BayAt(*next.place))
        return {bay, name, text,
                glm::distance(car.Position(), bay->Position()) <= AtDoor || StandsInBay(car, *bay), AtDoor};
    const float arrival = TaskWay::WantsCar(*task) ? AtStart : near;
    return {next.place, name, text, glm::distance(car.Position(), next.place->Position()) <= arrival,
            arrival};
}

void WayWithCar::OnFrame()
{
    constexpr double Pause = 0.25; // s
    SceneObject* car = Hearthforge::TowingScript::BroughtCar();
    const WorldMapRoute* route = WorldMapRoute::instance.Get();
    const bool getsIn = car && car != driven.Get();
    if (TutorialV2::Active() || !route || !TaskManager::Instance || !ShowroomParkingSpots::instance ||
        (!getsIn && Clock::UnscaledTime() < nextLook && bool(car) == bool(driven)))
        return;
    nextLook = Clock::UnscaledTime() + Pause;
    const Goal next = car ? Next(*car) : Goal();
    const bool isAway = next.place && !next.isReached;
    const bool isElsewhere = !IsSame(next);
    const bool hasPassed = isPassing && isAway;
    driven = car;
    goal = next;
    if (isLed && !isAway)
        Arrive();
    isPassing = isPassing && !isAway;
    const bool hasChosen = route->HasRoute() && !(isLed && isElsewhere && route->IsLoud());
    if (isAway && (getsIn || isElsewhere || hasPassed) && !hasChosen)
        Lead();
}

// The nearest of several sellers changes on the way.
bool WayWithCar::IsSame(const Goal& other) const
{
    constexpr float SamePlace = 100; // m
    return goal.place && other.place &&
           (goal.place == other.place ||
            (goal.text == other.text &&
             glm::distance(goal.place->Position(), other.place->Position()) < SamePlace));
}

void WayWithCar::Lead()
{
    isLed = true;
    WorldMapRoute& route = *WorldMapRoute::instance;
    route.SetRoute(goal.place->Position(), goal.name, goal.arrival, true);
    route.DrawAttention();
    if (!goal.text.empty()) // else the band sends him there itself
        NotificationBand::SetObjective(goal.text, "car");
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
