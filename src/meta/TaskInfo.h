// Something that the player can do for a reward, in one stage or in three.
//
// The save counts what he does under the task's name, and the stages that he has claimed beside it. Whoever
// asks about a task asks here: its row, the red dots and the order of the list agree.
#pragma once

#include <cstdint>
#include <string>

struct TaskInfo {
    std::string TaskName;
    std::string TaskDescription; // with {0} for the target
    std::string Hint;
    int32_t Target1 = 0, Target2 = 0, Target3 = 0; // without a second one there is one stage
    int32_t Target1Reward = 5, Target2Reward = 10, Target3Reward = 15;

    int32_t Stages() const { return Target2 > 0 ? 3 : 1; }
    int32_t Target(int32_t stage) const { return stage == 0 ? Target1 : stage == 1 ? Target2 : Target3; }
    int32_t Reward(int32_t stage) const
    {
        return stage == 0 ? Target1Reward : stage == 1 ? Target2Reward : Target3Reward;
    }

    int32_t Progress() const;
    int32_t Claimed() const; // stages
    bool IsFinished() const { return Claimed() >= Stages(); }
    bool CanClaim() const; // the next stage
    void CountClaim() const;
};
