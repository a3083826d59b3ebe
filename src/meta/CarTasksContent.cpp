#include "meta/CarTasksContent.h"

#include "engine/core/Members.h"
#include "engine/ui/ScrollView.h"
#include "meta/EventsV2.h"
#include "meta/RedDotConfig.h"
#include "meta/TaskPrefab.h"
#include "state/EconomyService.h"

#include <algorithm>
#include <utility>

KIND(CarTasksContent, Component)
{
    FIELD(carTaskPrefab);
    FIELD(parent);
}

static constexpr int RowsAtOnce = 16; // the others come unseen, so many in each frame

static int GroupOf(const TaskInfo& task)
{
    return task.CanClaim() ? 0 : task.IsFinished() ? 2 : 1;
}

void CarTasksContent::OnEnabled()
{
    ShowCurrentTasks();
}

// An hour or a week may turn while the player reads.
void CarTasksContent::OnFrame()
{
    if (EconomyService::IsV2() && period != TasksV2::Now())
        ShowCurrentTasks();
}

void CarTasksContent::ShowCurrentTasks()
{
    StopAllRoutines();
    for (const Ref<TaskPrefab>& row : spawnedTasks)
        row->Object().Destroy();
    spawnedTasks.clear();
    period = TasksV2::Now();
    if (EconomyService::IsV2())
        taskInfo = TasksV2::Current();
    else if (const RedDotConfig* config = RedDotConfig::Instance())
        taskInfo = config->tasks;
    std::ranges::stable_sort(taskInfo, {}, GroupOf);
    StartRoutine(SpawnAllTasks());
}

Routine CarTasksContent::SpawnAllTasks()
{
    for (int count = 0; const TaskInfo& task : taskInfo) {
        if (++count % RowsAtOnce == 0)
            co_await Wait::Frame();
        TaskPrefab* row = carTaskPrefab->Instantiate(parent.Get())->Get<TaskPrefab>();
        spawnedTasks.push_back(row);
        row->Show(task);
    }
}

void CarTasksContent::OnLateFrame()
{
    if (sortDirty)
        SortTasks();
}

void CarTasksContent::SortTasks()
{
    sortDirty = false;
    std::vector<Ref<TaskPrefab>> sorted = spawnedTasks;
    std::ranges::stable_sort(sorted, {}, [](const Ref<TaskPrefab>& row) { return GroupOf(row->task); });
    bool isEventTold = false; // by the first of its rows, for all
    for (int place = 0; const Ref<TaskPrefab>& row : sorted) {
        row->Object().SetSiblingIndex(place++);
        if (EventsV2::IsEventRow(row->task.TaskName))
            row->ShowDescription(!std::exchange(isEventTold, true));
    }
    ScrollView* view = parent->GetAbove<ScrollView>();
    view->StopMotion();
    view->SetNormalizedPosition({0, 1});
}
