// A row of the missions list: how far a task is, and the button that claims its next reward.
#pragma once

#include "engine/core/Component.h"
#include "meta/TaskInfo.h"

#include <vector>

class Button;
class Label;
class Picture;
class Slider;

class TaskPrefab final : public Component {
    MEMBERS_BY_NAME

public:
    TaskInfo task;

    Ref<Label> TaskDescription, TaskTargetTxt, TaskGemsRewardTxt;
    Ref<Picture> rewardIcon;
    Ref<Slider> ProgressSlider;
    Ref<SceneObject> stages, words;
    std::vector<Ref<SceneObject>> claimable; // what shows that there is something
    std::vector<Ref<SceneObject>> Stars;     // one for each stage
    std::vector<Ref<SceneObject>> kinds; // pictures for steps of an event, jobs, album pages, and all others
    Ref<Picture> albumCar;
    Ref<Button> GetGemBtn, HintBtn;
    Ref<Label> HintTxt;

    // By level, 0 to 3: how far he has come, whatever he has claimed
    int32_t GetCurrentLevel() const;
    int32_t GetNextTarget(int32_t level) const { return task.Target(level); }
    int32_t GetPreviousTarget(int32_t level) const { return level <= 0 ? 0 : task.Target(level - 1); }
    int32_t GetRewardForLevel(int32_t level) const
    {
        return level < 1 || level > 3 ? 0 : task.Reward(level - 1);
    }

    void Show(const TaskInfo& shownTask);
    void UpdateTask();
    void ShowDescription(bool isWhole);
    void OnClickGetGem();
    void OnClickHint();

protected:
    void OnFrame() override;

private:
    void ShowKind() const;
    int32_t TargetStage() const; // the next one, or the last
    void ShowReward(int32_t stage) const;
    void ShowHint(bool on);

    bool hintShown = false;
    double hintUntil = 0;
};
