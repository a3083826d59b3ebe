#include "minigames/drag/Kelt_ReflectionProbe.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/ReflectionProbe.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "minigames/drag/Kelt_Player.h"

KIND(Kelt_ReflectionProbe, Component)
{
    FIELD(followOffset);
    FIELD(updateInterval);
}

void Kelt_ReflectionProbe::OnFrame()
{
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    if (race && race->spawnedPlayerVehicle)
        Object().SetPosition(race->spawnedPlayerVehicle->Object().Position() + followOffset);
    updateTimer -= Clock::GameFrame();
    if (updateTimer > 0)
        return;
    updateTimer = updateInterval;
    Get<ReflectionProbe>()->Render(ReflectionProbe::Faces::OneAFrame);
}
