#include "minigames/DragRacingSpot.h"

#include "engine/core/Members.h"

KIND(DragRacingSpot, Component)
{
    FIELD(UnlockLevel);
    FIELD(DragRacingSpawnSpot);
}

Ref<DragRacingSpot> DragRacingSpot::instance;

void DragRacingSpot::CheckStatus() {}
