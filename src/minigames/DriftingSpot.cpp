#include "minigames/DriftingSpot.h"

#include "engine/core/Members.h"

KIND(DriftingSpot, Component)
{
    FIELD(UnlockLevel);
    FIELD(DriftingSpawnSpot);
}

Ref<DriftingSpot> DriftingSpot::instance;

void DriftingSpot::CheckStatus() {}
