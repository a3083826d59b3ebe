#include "market/MarketServiceV2.h"

#include "engine/prefs/Prefs.h"
#include "world/DayNightManager.h"

static constexpr double Noon = 12 * 60; // where there is no clock

int32_t MarketServiceV2::Day()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    return clock ? clock->day : Prefs::GetInt("Day");
}

double MarketServiceV2::GameMinuteNow()
{
    const DayNightManager* clock = DayNightManager::Instance.Get();
    return Day() * 1440.0 + (clock ? clock->time / 60.0 : Noon);
}
