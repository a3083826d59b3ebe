// What the second economy asks the player to do for a reward.
#pragma once

#include "meta/TaskInfo.h"

#include <vector>

namespace TasksV2 {

std::vector<TaskInfo> Current();

}
