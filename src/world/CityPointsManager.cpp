#include "world/CityPointsManager.h"

#include "engine/core/Members.h"

KIND(CityPointsManager, Component)
{
    FIELD(SpawnPoints);
    FIELD(TargetPoints);
    FIELD(Doors);
}

Ref<CityPointsManager> CityPointsManager::Instance;
