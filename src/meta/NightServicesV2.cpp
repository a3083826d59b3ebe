#include "meta/NightServicesV2.h"

#include "meta/TutorialV2.h"
#include "state/EconomyService.h"
#include "world/DayNightManager.h"

namespace NightServicesV2 {

// The tutorial sends the player to the repair garage and the painter whatever the hour.
static constexpr int32_t FirstRepairStep = 12, LastPaintStep = 14;

bool Closed()
{
    const int32_t step = TutorialV2::Step();
    return EconomyService::IsV2() && DayNightManager::Instance && DayNightManager::Instance->isDark &&
           (step < FirstRepairStep || step > LastPaintStep);
}

}
