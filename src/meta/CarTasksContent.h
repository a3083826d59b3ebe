// The list of missions: what can be claimed stands first, what is finished last.
#pragma once

#include "engine/core/Component.h"
#include "meta/TasksV2.h"

class TaskPrefab;

class CarTasksContent final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> carTaskPrefab; // a template
    Ref<SceneObject> parent;        // where the rows go

    void MarkSortDirty() { sortDirty = true; }

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void ShowCurrentTasks();
    Routine SpawnAllTasks();
    void SortTasks();

    std::vector<TaskInfo> taskInfo;
    std::vector<Ref<TaskPrefab>> spawnedTasks;
    TasksV2::Period period; // that they are from
    bool sortDirty = false;
};
