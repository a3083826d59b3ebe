#include "meta/NightServicesV2.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "meta/TutorialV2.h"
#include "state/EconomyService.h"
#include "world/DayNightManager.h"

KIND(NightServicesV2, Component) {}

// The tutorial sends the player to the repair garage and the painter whatever the hour.
static constexpr int32_t FirstRepairStep = 12, LastPaintStep = 14;

void NightServicesV2::Ensure()
{
    if (!Find::First<NightServicesV2>(true))
        SceneObject::Create("NightServicesV2")->Add<NightServicesV2>();
}

bool NightServicesV2::Closed()
{
    const int32_t step = TutorialV2::Step();
    return EconomyService::IsV2() && DayNightManager::Instance && DayNightManager::Instance->isDark &&
           (step < FirstRepairStep || step > LastPaintStep);
}
