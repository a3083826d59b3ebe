// What the second economy asks the player to do for a reward: steps of the week's event, jobs of the hour,
// pages of the car album, and achievements.
#pragma once

#include "meta/TaskInfo.h"

#include <string_view>
#include <vector>

namespace TasksV2 {

std::vector<TaskInfo> Current(); // may begin an hour or a week

bool PaysCoins(std::string_view key);     // else gems
std::string KindOf(std::string_view key); // for the reports

// A list of tasks is out of date when it comes from another one.
struct Period {
    int64_t hour = 0;
    int32_t week = 0;
    bool operator==(const Period&) const = default;
};
Period Now();

}
