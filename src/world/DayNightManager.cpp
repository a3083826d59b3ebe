#include "world/DayNightManager.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"

KIND(DayNightManager, Component) {}

Ref<DayNightManager> DayNightManager::Instance;

static constexpr float Sunrise = 8 * 3600;

void DayNightManager::OnCreated()
{
    Instance = this;
    // At once, since cars that start age by it.
    time = Prefs::GetFloat("DayTime", Sunrise);
    day = Prefs::GetInt("Day");
}
