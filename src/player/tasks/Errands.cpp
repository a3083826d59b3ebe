#include "player/tasks/Errands.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Stored.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "packages/map/TownMap.h"
#include "player/tasks/CarToBuy.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskManager.h"
#include "player/tasks/TaskNeeds.h"
#include "services/ServiceBay.h"
#include "state/Progress.h"
#include "state/cars/OwnedCars.h"
#include "town/WorldMap.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <tuple>

RECORD(Hearthforge::ErrandList)
{
    FIELD(errands);
}
static const RecordAsset<Hearthforge::ErrandList> asset("Errands");

KIND(Hearthforge::Errands, Component)
{
    FIELD(list);
}

namespace Hearthforge {

static constexpr Stored<int32_t> Latest{"Errand"}; // its number

// On how many days it has stood there, and on which the last time.
static std::string DaysKey(const TaskItem& errand)
{
    return fmt::format("ErrandDays{}", errand.ID);
}
static std::string LastDayKey(const TaskItem& errand)
{
    return fmt::format("ErrandLastDay{}", errand.ID);
}

static int32_t Today()
{
    return DayNightManager::Instance->day;
}

static bool WasHereToday(const TaskItem& errand)
{
    return Prefs::GetInt(LastDayKey(errand), -1) == Today();
}

// Too late to do anything before night puts him to bed.
static bool IsEvening()
{
    constexpr float Enough = 2; // h
    const DayNightManager& clock = *DayNightManager::Instance;
    return clock.time > (clock.sunSetHour - Enough) * 3600;
}

static bool IsDone(const TaskItem& errand)
{
    const int32_t daysSince = Today() - Prefs::GetInt(LastDayKey(errand));
    return TaskManager::HasDone(errand) &&
           (errand.ComesAgainAfter == 0 || daysSince < errand.ComesAgainAfter);
}

// He has it back within a minute, so an errand that needs it can wait for it.
static bool IsCarAtWorkshop()
{
    const auto& yard = ShowroomParkingSpots::instance;
    return yard && std::ranges::any_of(yard->GetOwnedCars(), ServiceBay::Holding);
}

TaskItem* Errands::Urgent() const
{
    const auto found = std::ranges::find_if(list->errands, [this](const TaskItem& errand) {
        return errand.IsUrgent && !IsDone(errand) && Deeds::Done(errand.ObjectiveName) < errand.TotalAmount &&
               CanBeDone(errand, current.get() == &errand);
    });
    return found == list->errands.end() ? nullptr : &*found;
}

// In the middle of a day a new start goes on with the one that he has left.
std::shared_ptr<TaskItem> Errands::Next() const
{
    if (chosenOnDay < 0)
        for (TaskItem& errand : list->errands)
            if (errand.ID == Latest.Get() && WasHereToday(errand) && !IsDone(errand) &&
                CanBeDone(errand, true))
                return {list, &errand};
    return Best();
}

static bool IsPlayerAt(const TaskItem& errand)
{
    constexpr float Near = 45; // m
    const SceneObject* place = Find::Object(errand.MarkerName);
    const WorldMap* map = WorldMap::instance.Get();
    if (!place || !map || !map->map || !map->map->followed)
        return false;
    const Vec3 way = place->Position() - map->map->followed->Position();
    return glm::length(Vec2(way.x, way.z)) < Near;
}

// He needs one before all else, and would walk away from them.
static bool IsAmongCarsToBuy()
{
    return OwnedCars::Ids().empty() && CarToBuy::BesideHim(Deeds::AnyCar);
}

// To go where he is would be done before he has read it.
bool Errands::MayCome(const TaskItem& errand) const
{
    return !errand.IsUrgent && !IsDone(errand) && CanBeDone(errand, current.get() == &errand) &&
           !(errand.ObjectiveName == TaskItem::Visit && (IsPlayerAt(errand) || IsAmongCarsToBuy()));
}

// Or he would leave it at the scrapyard for whatever has opened last.
static bool IsForWreck(const TaskItem& errand)
{
    return std::ranges::any_of(errand.Needs, [](const std::string& need) {
        return need == "WreckToMend" || need == "WreckToPaint";
    });
}

std::shared_ptr<TaskItem> Errands::Best() const
{
    const auto rank = [](const TaskItem& errand) {
        return std::tuple(Prefs::GetInt(DaysKey(errand)) - WasHereToday(errand), !IsForWreck(errand),
                          -errand.FromLevel);
    };
    TaskItem* best = nullptr;
    for (TaskItem& errand : list->errands)
        if ((!best || rank(errand) < rank(*best)) && MayCome(errand))
            best = &errand;
    return {list, best};
}

void Errands::Offer(const std::shared_ptr<TaskItem>& errand)
{
    if (!WasHereToday(*errand)) {
        if (errand->ComesAgainAfter > 0)
            TaskManager::Forget(*errand);
        if (!IsEvening())
            Prefs::SetInt(DaysKey(*errand), Prefs::GetInt(DaysKey(*errand)) + 1);
        Prefs::SetInt(LastDayKey(*errand), Today());
    }
    Latest.Set(errand->ID);
    current = errand;
    TaskManager::Instance->Offer(errand);
}

void Errands::OnFrame()
{
    constexpr double Pause = 1, TickIsSeen = 3; // s
    const double now = Clock::UnscaledTime();
    if (!list || now < nextLook || !TaskManager::Instance || !DayNightManager::Instance ||
        DayNightManager::Instance->isDark || TutorialV2::Active()) // which leads him to a car, or ends
        return;
    if (const auto& yard = ShowroomParkingSpots::instance; yard && !yard->HasSpawnedCars())
        return; // what he can do hangs on them
    nextLook = now + Pause;
    TaskManager& tasks = *TaskManager::Instance;
    if (current && current->isDone) {
        if (pausesUntil == 0)
            pausesUntil = now + TickIsSeen;
        if (now < pausesUntil || CarToBuy::IsAgreedBesideHim()) // the next one would send him off without it
            return;
        if (ServiceBay::Begun().place) // paid for, but not done yet
            return;
        pausesUntil = 0;
        tasks.Withdraw(*current);
        current = nullptr;
    }
    TaskItem* urgent = Urgent();
    if (!current && !urgent && !tasks.IsAllDone())
        return; // he still learns to walk
    if (current && current->ObjectiveName == TaskItem::Visit && IsPlayerAt(*current))
        return tasks.CheckTask(TaskItem::Visit);

    const bool isNews =
        chosenOnDay != Today() || chosenAtLevel != Progress::Level() || (urgent && urgent != current.get());
    if (current && !isNews && (CanBeDone(*current, true) || IsCarAtWorkshop()))
        return;
    const std::shared_ptr<TaskItem> best = urgent ? std::shared_ptr<TaskItem>(list, urgent) : Next();
    chosenOnDay = Today();
    chosenAtLevel = Progress::Level();
    if (best == current)
        return;
    if (current)
        tasks.Withdraw(*current);
    current = nullptr;
    if (best && (urgent || tasks.IsAllDone()))
        Offer(best);
}

}
