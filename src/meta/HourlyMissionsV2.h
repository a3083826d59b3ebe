// Three small jobs for coins, in the second economy. Each hour of the real clock brings new ones, the same
// for all players; what counts is what is done after they were offered.
#pragma once

#include "meta/TaskInfo.h"

#include <string_view>
#include <vector>

namespace HourlyMissionsV2 {

int64_t HourNow(); // since 2020
bool Refresh();    // true: a new hour has brought new jobs

std::vector<TaskInfo> Tasks();
bool Has(std::string_view key);
std::string KindName(std::string_view key); // "buy_main", for the reports

}
