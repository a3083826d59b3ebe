#include "meta/TasksV2.h"

std::vector<TaskInfo> TasksV2::Current()
{
    return {};
}
