#include "player/tasks/TaskManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "meta/TutorialV2.h"
#include "packages/map/TownMap.h"
#include "player/TargetPointer.h"
#include "player/tasks/NextStep.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskItemUI.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "store/GiftCar.h"
#include "town/WorldMap.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

KIND(Hearthforge::TaskManager, Component)
{
    FIELD(Tasks);
    FIELD(TaskTemplate);
    FIELD(Panel_Task);
    FIELD(Sprite_Tick);
    FIELD(NightTask);
    FIELD(BagTask);
    FIELD(BegunTask);
    FIELD(HomeTask);
    FIELD(DoorTask);
    FIELD(ListingTask);
    FIELD(WreckTask);
    FIELD(BuyerTask);
    FIELD(MarketTask);
    FIELD(AssignTheTaskOnStart);
    FIELD(ResetOnStart);
    OPERATION(AssignTask);
    OPERATION(CheckTask);
    OPERATION(ReverseCheckTask);
}

namespace Hearthforge {

Ref<TaskManager> TaskManager::Instance;

static constexpr float AssignDelay = 3; // seconds
static constexpr float TickShown = 2;
static constexpr float PauseAfterwards = 1;

static std::string DoneKey(const TaskItem& task)
{
    return fmt::format("Task{}", task.ID);
}
static std::string AssignedKey(const TaskItem& task)
{
    return fmt::format("TaskAssigned{}", task.ID);
}
static std::string AmountKey(const TaskItem& task)
{
    return fmt::format("Task_Amount{}", task.ID);
}

bool TaskManager::HasDone(const TaskItem& task)
{
    return Prefs::GetInt(DoneKey(task)) != 0;
}

void TaskManager::Forget(const TaskItem& task)
{
    Prefs::Delete(DoneKey(task));
    Prefs::Delete(AmountKey(task));
}

static void LoadProgress(TaskItem& task)
{
    task.isDone = TaskManager::HasDone(task);
    if (task.isDone)
        return;
    task.Amount = std::clamp(Prefs::GetInt(AmountKey(task), task.TotalAmount), 1, task.TotalAmount);
    if (const int32_t done = Deeds::Done(task.ObjectiveName); done > 0)
        task.Amount = std::max(std::min(task.Amount, task.TotalAmount - done), 1);
}

void TaskManager::OnStarted()
{
    for (const auto& task : Tasks) {
        if (ResetOnStart) {
            Prefs::Delete(DoneKey(*task));
            Prefs::Delete(AssignedKey(*task));
        }
        LoadProgress(*task);
        task->isAssigned = Prefs::GetInt(AssignedKey(*task)) != 0;
    }
    if (TutorialV2::Active())
        return;
    if (EconomyService::IsV2())
        PassOver();
    Begin();
}

// The tutorial has taught him all that, also when it ended early: he may have no car and no money for one,
// and then errands have to come.
void TaskManager::PassOver()
{
    for (const std::shared_ptr<TaskItem>& task : Tasks) {
        Prefs::SetInt(DoneKey(*task), 1);
        task->isDone = true;
    }
    Prefs::Save();
}

void TaskManager::Begin()
{
    hasBegun = true;
    for (const auto& task : Tasks)
        if (task->isAssigned && !task->isDone) {
            TaskUIs.emplace_back(&ShowRow(*task));
            Announce(*task);
        }
    const TaskItem* first = nullptr;
    for (const auto& task : Tasks)
        if (!task->isDone && (!first || task->ID < first->ID))
            first = task.get();
    if (AssignTheTaskOnStart && first && TaskUIs.empty())
        AssignTask(first->ID);
}

TaskItem* TaskManager::TaskOf(int32_t taskID) const
{
    const auto found = std::ranges::find_if(Tasks, [taskID](const auto& task) { return task->ID == taskID; });
    return found == Tasks.end() ? nullptr : found->get();
}

TaskItemUI* TaskManager::RowOf(int32_t taskID) const
{
    for (const Ref<TaskItemUI>& row : TaskUIs)
        if (row && row->ID == taskID)
            return row.Get();
    return nullptr;
}

// --- what the player sees ----------------------------------------------------------------------------------

TaskItemUI& TaskManager::ShowRow(const TaskItem& task)
{
    SceneObject* object = TaskTemplate->Object().Instantiate(Panel_Task.Get());
    TaskItemUI& row = *object->Get<TaskItemUI>();
    row.ID = task.ID;
    row.Description->wraps = task.Place.empty(); // or there is no room for the place
    row.Description->SetTerm(task.Description);
    row.Image->SetSprite(task.Icon);
    object->Get<Button>()->onClick.Add(this, [] {
        if (WorldMap* map = WorldMap::instance.Get(); map && !map->IsFullScreen)
            map->ToggleSize(); // there he sees the place
    });
    row.Counter_Image->Object().SetActive(task.Amount > 1);
    row.Counter_Text->SetText(fmt::to_string(task.Amount));
    if (row.Way_Text)
        row.Way_Text->Object().SetActive(!task.Place.empty());
    object->SetActive(!urgent || urgent == &task);
    if (task.IsUrgent)
        object->SetSiblingIndex(0);
    nextLook = 0; // it doesn't say yet how far it is
    return row;
}

void TaskManager::ShowCount(const TaskItem& task)
{
    for (const Ref<TaskItemUI>& row : TaskUIs)
        if (row && row->ID == task.ID)
            row->Counter_Text->SetText(fmt::to_string(task.Amount));
}

static void Tell(const std::string& object, const std::string& event)
{
    if (object.empty())
        return;
    if (SceneObject* told = Find::Object(object))
        told->Send(event);
}

void TaskManager::Announce(const TaskItem& task)
{
    Tell(task.Starting_Object, task.Starting_Event_Name);
    SceneObject* place = Find::Object(task.MarkerName);
    if (place && task.ShowNaviPath && !task.NaviPathObjectName.empty())
        if (SceneObject* way = place->FindChild(task.NaviPathObjectName))
            way->SetActive(true);
}

void TaskManager::ShowUrgent(const TaskItem* task)
{
    urgent = task;
    if (urgentRow)
        urgentRow->Object().Destroy();
    urgentRow = task ? &ShowRow(*task) : nullptr;
    for (const Ref<TaskItemUI>& row : TaskUIs)
        if (const TaskItem* other = row ? TaskOf(row->ID) : nullptr)
            row->Object().SetActive(!task && !other->isDone);
}

// --- where he is led ---------------------------------------------------------------------------------------

void TaskManager::RemoveTarget()
{
    if (TargetPointer::Instance)
        TargetPointer::Instance->PointedTarget = {};
}

const TaskItem* TaskManager::InHand() const
{
    const auto task = std::ranges::find_if(
        Tasks, [this](const auto& each) { return each->isAssigned && MayProgress(*each); });
    return task == Tasks.end() ? nullptr : task->get();
}

// With an arrow, in the list, and on the small map, which is there at the wheel, too. Now and then: a new
// building has another laptop, and people and cars come and go.
void TaskManager::ShowWay()
{
    constexpr double Pause = 0.5; // s
    if (Clock::UnscaledTime() < nextLook)
        return;
    nextLook = Clock::UnscaledTime() + Pause;
    const NextStep next = NextStep::Of(*this, InHand());
    if (next.instead != urgent)
        ShowUrgent(next.instead);
    if (TargetPointer* arrow = TargetPointer::Instance.Get(); arrow && arrow->PointedTarget != next.place) {
        arrow->SetEnabled(true);
        arrow->PointedTarget = next.place;
    }
    const WorldMap* map = WorldMap::instance.Get();
    if (!map || !map->map)
        return;
    map->map->goal = next.place;
    if (!(next.place || next.isAwaited) || !map->map->followed)
        return;
    const Vec3 way = next.place ? next.place->Position() - map->map->followed->Position() : Vec3(0);
    const int32_t away = int32_t(glm::length(Vec2(way.x, way.z)));
    const auto show = [&](const TaskItemUI& row, const TaskItem& task) {
        const std::string place = Texts::GetOrTerm(next.name.empty() ? task.Place : next.name);
        if (!task.Place.empty())
            HudPart::Write(
                row.Way_Text,
                next.isAwaited ? place : fmt::format("{} · {} m", place, away < 10 ? away : away / 10 * 10));
    };
    if (urgent) // though he may have done it before
        return show(*urgentRow, *urgent);
    for (const Ref<TaskItemUI>& row : TaskUIs)
        if (const TaskItem* task = row ? TaskOf(row->ID) : nullptr; task && !task->isDone)
            show(*row, *task); // a finished one says what he got
}

// --- progress ----------------------------------------------------------------------------------------------

void TaskManager::AssignTask(int32_t taskID)
{
    StartRoutine(WaitAndAssign(taskID));
}

Routine TaskManager::WaitAndAssign(int32_t taskID)
{
    co_await Wait::Seconds{AssignDelay};
    TaskItem* task = TaskOf(taskID);
    if (!task)
        co_return;
    LoadProgress(*task);
    if (task->isDone || RowOf(taskID))
        co_return;
    if (AudioManager::Instance)
        AudioManager::Instance->Play_ObjectiveAssigned();
    TaskUIs.emplace_back(&ShowRow(*task));
    Prefs::SetInt(AssignedKey(*task), 1);
    Prefs::Save();
    task->isAssigned = true;
    Announce(*task);
}

bool TaskManager::IsAllDone() const
{
    return hasBegun && std::ranges::all_of(Tasks, &TaskItem::isDone);
}

void TaskManager::Offer(const std::shared_ptr<TaskItem>& task)
{
    LoadProgress(*task);
    task->isAssigned = false;
    Tasks.push_back(task);
    AssignTask(task->ID);
}

void TaskManager::Withdraw(const TaskItem& task)
{
    std::erase_if(TaskUIs, [&task](const Ref<TaskItemUI>& row) {
        if (row && row->ID == task.ID)
            row->Object().Destroy();
        return !row || row->ID == task.ID;
    });
    RemoveTarget();
    std::erase_if(Tasks, [&task](const auto& each) { return each.get() == &task; });
}

// Tasks are done strictly one after the other.
bool TaskManager::MayProgress(const TaskItem& task) const
{
    return !task.isDone && std::ranges::none_of(Tasks, [&](const auto& other) {
        return other->ID < task.ID && !other->isDone;
    });
}

void TaskManager::Report(const std::string& objectiveName, void (TaskManager::*count)(TaskItem& task))
{
    const std::vector<Ref<TaskItemUI>> rows = TaskUIs;
    for (const Ref<TaskItemUI>& row : rows) {
        TaskItem* task = row ? TaskOf(row->ID) : nullptr;
        if (task && task->isAssigned && task->ObjectiveName == objectiveName && MayProgress(*task))
            (this->*count)(*task);
    }
}

void TaskManager::CheckTask(const std::string& objectiveName)
{
    Report(objectiveName, &TaskManager::DoneTask);
}

void TaskManager::ReverseCheckTask(const std::string& objectiveName)
{
    Report(objectiveName, &TaskManager::UnDoneTask);
}

// Deeds are counted all his life: one that he did early counts when its task comes.
void TaskManager::OnFrame()
{
    if (!hasBegun) {
        if (TutorialV2::Active())
            return;
        PassOver();
        Begin();
    }
    ShowWay();
    for (const std::shared_ptr<TaskItem>& task : Tasks) {
        const int32_t done = task->isAssigned && !task->isDone ? Deeds::Done(task->ObjectiveName) : 0;
        if (done <= 0 || task->TotalAmount - done >= task->Amount || !MayProgress(*task))
            continue;
        task->Amount = std::max(task->TotalAmount - done, 0) + 1;
        DoneTask(*task);
    }
}

void TaskManager::DoneTask(TaskItem& task)
{
    if (task.Amount > 1) {
        --task.Amount;
        Prefs::SetInt(AmountKey(task), task.Amount);
        Prefs::Save();
        ShowCount(task);
        return;
    }
    if (task.ObjectiveName == TaskItem::Visit)
        visited = Find::Object(task.MarkerName).Get();
    // All of it at once: he may leave the game before he sees it.
    AllOrNothing done;
    Prefs::SetInt(DoneKey(task), 1);
    if (const TaskItem* next = TaskOf(task.NextTaskIDToAssign))
        Prefs::SetInt(AssignedKey(*next), 1);
    if (task.CoinAmount > 0 && AdvancedGameManager::Instance)
        AdvancedGameManager::Instance->Get(CollactableType::Money, GlobalFunctions::OurCoins(task.CoinAmount),
                                           {"mission", fmt::format("task_{}", task.ID)});
    if (task.GivesCar)
        GiftCar::GiveCheapest("help");
    done.Keep();
    Prefs::Save();
    if (task.GivesCar)
        GameCanvas::Instance->Show_Warning_Not("Somebody gives you an old car. It stands in your yard.",
                                               true);
    task.Amount = 0;
    task.isDone = true;
    StartRoutine(Complete(task.ID));
}

void TaskManager::UnDoneTask(TaskItem& task)
{
    ++task.Amount;
    Prefs::SetInt(AmountKey(task), task.Amount);
    Prefs::Save();
    ShowCount(task);
}

Routine TaskManager::Complete(int32_t taskID)
{
    const TaskItem* task = TaskOf(taskID);
    const Ref<TaskItemUI> row = RowOf(taskID);
    if (!task || !row)
        co_return;
    row->Image->SetSprite(Sprite_Tick);
    row->Description->SetColor({0, 1, 0, 1});
    if (task->CoinAmount > 0) // or he wonders where the money comes from
        HudPart::Write(
            row->Way_Text,
            "+" + Texts::Fill(Texts::GetOrTerm("{0} coins"),
                              Utils::FormatPrice(GlobalFunctions::OurCoins(task->CoinAmount), false)));
    RemoveTarget();
    co_await Wait::Seconds{TickShown};

    if (row)
        row->Object().SetActive(false);
    if (AudioManager::Instance)
        AudioManager::Instance->Play_ObjectiveCompleted();
    Tell(task->End_Object, task->End_Event_Name);
    co_await Wait::Seconds{PauseAfterwards};
    if (task->NextTaskIDToAssign != 0)
        AssignTask(task->NextTaskIDToAssign);
}

}
