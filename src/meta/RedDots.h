// Where the player can claim or buy something. Nothing here changes what he has.
#pragma once

#include "meta/TaskInfo.h"

#include <string_view>

namespace RedDots {

bool AnyTaskClaimable();

bool CarBonusClaimable(int32_t carId);
bool AnyCarBonusClaimable();

bool SkillAvailable(std::string_view key); // it can be learnt, and there are points for it
bool AnySkillAvailable();                  // or a prize for skills can be claimed

}
