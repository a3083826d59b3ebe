// The second economy's event of the week, by the real calendar from Monday to Monday. Services and sales
// bring points, most of all those of three models of the week; ten steps pay coins, gems, vouchers and at
// last a car.
#pragma once

#include "meta/TaskInfo.h"

#include <string_view>
#include <vector>

namespace EventsV2 {

enum class Reward : int32_t { Coins, Gems, PaintVouchers, RepairVouchers, Car };
struct Step {
    int32_t points;
    Reward reward;
    int32_t amount;
};

int32_t EventNo(); // weeks since January 2026
bool Active();

int32_t Points();
void TrackProgress(); // after a counter has grown

std::vector<TaskInfo> Rows(); // a task for each step
bool IsEventRow(std::string_view key);
const Step* StepOf(std::string_view key);     // none for other keys
std::string RewardKind(std::string_view key); // "paintvouchers", for the reports
bool ClaimSpecial(std::string_view key);      // vouchers or the car; false: the player doesn't get it now

}
