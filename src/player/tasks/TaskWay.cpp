// Where the objective list leads: to what the task in hand needs next.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "packages/map/TownMap.h"
#include "packages/vehicle/CarController.h"
#include "player/FPSArms.h"
#include "player/TargetPointer.h"
#include "player/items/ItemScript.h"
#include "player/tasks/CarToBuy.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskItemUI.h"
#include "player/tasks/TaskManager.h"
#include "player/yard/TrashBin.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "trading/ShowroomParkingSpots.h"

#include <fmt/format.h>

#include <algorithm>

namespace Hearthforge {

void TaskManager::RemoveTarget()
{
    goal = {};
}

const TaskItem* TaskManager::InHand() const
{
    const auto task = std::ranges::find_if(
        Tasks, [this](const auto& each) { return each->isAssigned && MayProgress(*each); });
    return task == Tasks.end() ? nullptr : task->get();
}

static bool IsOneOf(std::string_view deed, std::initializer_list<std::string_view> deeds)
{
    return std::ranges::count(deeds, deed) > 0;
}

// Of a yard full of cars: the one with a buyer beside it, or one that isn't on sale yet.
static int32_t Urgency(const CarInfoRandomizer& car, std::string_view deed)
{
    if (deed == Deeds::CarSold)
        return int32_t(car.isOnSale) + int32_t(car.HasBuyer);
    return deed == Deeds::CarListed && !car.isOnSale;
}

// His car may stand anywhere, and the door is shut after a restart.
TaskManager::Goal TaskManager::GoalOf(const TaskItem& task)
{
    SceneObject* marker = task.ShowMarker ? Find::Object(task.MarkerName).Get() : nullptr;
    const WorldMapIcon* pin = marker ? marker->Get<WorldMapIcon>() : nullptr;
    const std::string name = pin ? pin->Name() : "";
    const std::string_view deed = task.ObjectiveName;
    const bool buys = deed == Deeds::CarBought, sells = IsOneOf(deed, {Deeds::CarListed, Deeds::CarSold});
    if (marker && (buys || deed == Deeds::TalkToSeller))
        if (SceneObject* found = CarToBuy::Near(*marker, buys))
            return {found, found->Get<CarInfoRandomizer>() ? name : "Your laptop"};

    const bool needsCar = sells || IsOneOf(deed, {Deeds::CarBroughtHome, Deeds::Refuelling, Deeds::Wash,
                                                  Deeds::Paint, Deeds::Repair, Deeds::Detailing});
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    SceneObject *inYard = nullptr, *elsewhere = nullptr;
    int32_t most = -1;
    if (needsCar && yard)
        for (const CarInfoRandomizer* car : Find::All<CarInfoRandomizer>()) {
            if (!car->isPurchased)
                continue;
            if (!yard->IsCarInDealershipArea(car->Object())) {
                elsewhere = &car->Object();
            } else if (const int32_t urgency = Urgency(*car, deed); urgency > most) {
                most = urgency;
                inYard = &car->Object();
            }
        }
    if (!inYard && !elsewhere)
        return {marker, name};
    if (sells)
        missing = !inYard ? HomeTask.get() : yard->DealershipOpen ? nullptr : DoorTask.get();
    if (!inYard && !CarController::ActivePlayerCar)
        return {elsewhere, "Your car"};
    if (missing)
        return {Find::Object(missing->MarkerName)};
    return {sells ? inYard : marker, name};
}

// Now and then: a new building has another laptop, and people and cars come and go.
void TaskManager::LookForGoal()
{
    constexpr double Pause = 1; // s
    if (Clock::UnscaledTime() < nextLookForGoal)
        return;
    nextLookForGoal = Clock::UnscaledTime() + Pause;
    if (urgent && urgent == BagTask.get()) {
        const TrashBin* bin = TrashBin::Nearest(FPSArms::Instance->Object().Position());
        goal = {bin ? &bin->Object() : nullptr};
    } else if (urgent && urgent == NightTask.get()) {
        goal = {ItemScript::FirstOf(ItemType::Bed)};
    } else {
        missing = nullptr;
        const TaskItem* task = InHand();
        goal = task ? GoalOf(*task) : Goal();
    }
}

// With an arrow, and on the small map, which is there at the wheel, too.
void TaskManager::ShowWay()
{
    LookForGoal();
    SceneObject* place = goal.place.Get();
    if (TargetPointer* arrow = TargetPointer::Instance.Get(); arrow && arrow->PointedTarget != place) {
        arrow->SetEnabled(true);
        arrow->PointedTarget = place;
    }
    const WorldMap* map = WorldMap::instance.Get();
    if (!map || !map->map)
        return;
    map->map->goal = place;
    if (!place || !map->map->followed)
        return;
    const Vec3 way = place->Position() - map->map->followed->Position();
    const int32_t meters = int32_t(glm::length(Vec2(way.x, way.z)) / 10) * 10;
    if (meters == metersShown && goalShown == place)
        return;
    metersShown = meters;
    goalShown = place;
    const auto show = [&](const TaskItemUI& row, const TaskItem& task) {
        const std::string& name = goal.name.empty() ? task.Place : goal.name;
        if (!task.Place.empty())
            HudPart::Write(row.Way_Text, fmt::format("{} · {} m", Texts::GetOrTerm(name), meters));
    };
    if (urgent)
        return show(*urgentRow, *urgent);
    for (const Ref<TaskItemUI>& row : TaskUIs)
        if (const TaskItem* task = row ? TaskOf(row->ID) : nullptr)
            show(*row, *task);
}

}
