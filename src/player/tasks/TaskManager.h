// The objective list: one task after the other, done by reports such as "Decoration", and paid in coins.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Sprite.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Hearthforge {

class TaskItemUI;
struct TaskItem;

class TaskManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<TaskManager> Instance;

    std::vector<std::shared_ptr<TaskItem>> Tasks;
    std::vector<Ref<TaskItemUI>> TaskUIs; // in the order in which they came
    Ref<TaskItemUI> TaskTemplate;
    Ref<SceneObject> Panel_Task;
    SpritePtr Sprite_Tick; // of a task that is done
    // In place of the others, since they can't be done then: from nightfall until he has slept, with a bag
    // in his hand, and while something is paid that only he can end.
    std::shared_ptr<TaskItem> NightTask, BagTask, BegunTask;
    // Whoever is to sell a car needs it repaired, in his yard and priced, and his door open.
    std::shared_ptr<TaskItem> HomeTask, DoorTask, ListingTask, WreckTask;
    std::shared_ptr<TaskItem> BuyerTask;  // who won't wait until the task in hand is done
    std::shared_ptr<TaskItem> MarketTask; // whoever was sent among cars for sale looks at them first
    Ref<SceneObject> visited;             // where he was sent last
    bool AssignTheTaskOnStart = true;
    bool ResetOnStart = true;

    void AssignTask(int32_t taskID); // in a moment
    void CheckTask(const std::string& objectiveName);
    void ReverseCheckTask(const std::string& objectiveName); // it was taken back
    void RemoveTarget();
    const TaskItem* InHand() const;

    // Errands.h: one that joins the list when all others are done, and leaves it again.
    bool IsAllDone() const;
    void Offer(const std::shared_ptr<TaskItem>& task);
    void Withdraw(const TaskItem& task);
    static bool HasDone(const TaskItem& task); // as the save has it, also while it isn't in the list
    static void Forget(const TaskItem& task);  // that he has done any of it

protected:
    void OnCreated() override { Instance = this; }
    void OnStarted() override;
    void OnFrame() override;

private:
    TaskItem* TaskOf(int32_t taskID) const;
    TaskItemUI* RowOf(int32_t taskID) const;
    bool MayProgress(const TaskItem& task) const;
    TaskItemUI& ShowRow(const TaskItem& task);
    void ShowCount(const TaskItem& task);
    void Begin();
    void PassOver();
    void ShowUrgent(const TaskItem* task);
    void ShowWay();
    void Announce(const TaskItem& task);
    void Report(const std::string& objectiveName, void (TaskManager::*count)(TaskItem& task));
    void DoneTask(TaskItem& task);
    void UnDoneTask(TaskItem& task);
    Routine WaitAndAssign(int32_t taskID);
    Routine Complete(int32_t taskID);

    bool hasBegun = false; // not before the tutorial is over
    double nextLook = 0;
    const TaskItem* urgent = nullptr; // stands in place of all others
    Ref<TaskItemUI> urgentRow;
};

}
