#include "meta/TaskInfo.h"

#include "engine/prefs/Prefs.h"
#include "state/PlayerStats.h"

#include <algorithm>

static std::string ClaimedKey(const TaskInfo& task)
{
    return task.TaskName + "_finished";
}

int32_t TaskInfo::Progress() const
{
    if (TaskName == PlayerStats::RevenueKey)
        return int32_t(std::min<int64_t>(PlayerStats::SalesRevenue(), INT32_MAX));
    return Prefs::GetInt(TaskName);
}

int32_t TaskInfo::Claimed() const
{
    return std::clamp(Prefs::GetInt(ClaimedKey(*this)), 0, Stages());
}

bool TaskInfo::CanClaim() const
{
    return !IsFinished() && Progress() >= Target(Claimed());
}

void TaskInfo::CountClaim() const
{
    Prefs::SetInt(ClaimedKey(*this), Claimed() + 1);
}
