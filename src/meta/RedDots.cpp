#include "meta/RedDots.h"

const RedDotConfig* RedDotConfig::Instance()
{
    return nullptr;
}

bool RedDots::TaskClaimable(const Task& /*task*/)
{
    return false;
}

bool RedDots::CarBonusClaimable(int32_t /*carId*/)
{
    return false;
}
