#include "meta/TasksV2.h"

std::vector<Task> TasksV2::Current()
{
    return {};
}
