// What the second economy asks the player to do for a reward.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Task {
    std::string TaskName;
    int32_t Target1 = 0, Target2 = 0, Target3 = 0;
};

namespace TasksV2 {

std::vector<Task> Current();

}
