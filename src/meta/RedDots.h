// Where the player can claim or buy something.
#pragma once

#include "meta/TasksV2.h"

// The first economy's tasks and skills.
struct RedDotConfig {
    std::vector<std::string> skills; // keys in the save
    std::vector<Task> tasks;

    static const RedDotConfig* Instance(); // none without its record
};

namespace RedDots {

bool TaskClaimable(const Task& task);
bool CarBonusClaimable(int32_t carId);

}
