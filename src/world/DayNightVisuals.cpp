#include "world/DayNightVisuals.h"

#include "engine/core/Members.h"
#include "packages/sky/DaySky.h"
#include "world/DayNightManager.h"

#include <cmath>

KIND(DayNightVisuals, Component) {}

static constexpr float SkyDayStart = 7.33f, SkyDayEnd = 18.5f;   // at the game's sunrise and sunset
static constexpr float NightHoldFrom = 19.45f, NightHoldTo = 28; // the sky stays at early night meanwhile

static float Wrapped(float hour)
{
    return hour - std::floor(hour / 24) * 24;
}

float DayNightVisuals::ToSkyHour(float gameHour, float sunRise, float sunSet)
{
    const float hour = Wrapped(gameHour);
    if (hour >= sunRise && hour <= sunSet)
        return SkyDayStart + (hour - sunRise) / (sunSet - sunRise) * (SkyDayEnd - SkyDayStart);
    const float sinceSunset = hour > sunSet ? hour - sunSet : hour + 24 - sunSet;
    const float sky = SkyDayEnd + sinceSunset / (sunRise - sunSet + 24) * (SkyDayStart + 24 - SkyDayEnd);
    return Wrapped(sky > NightHoldFrom && sky < NightHoldTo ? NightHoldFrom : sky);
}

void DayNightVisuals::OnFrame()
{
    if (const DayNightManager* clock = DayNightManager::Instance.Get())
        Get<DaySky>()->SetHour(ToSkyHour(clock->time / 3600, clock->sunRiseHour, clock->sunSetHour));
}
