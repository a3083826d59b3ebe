#include "minigames/DragRacingSpot.h"

#include "engine/core/Members.h"

KIND(DragRacingSpot, MiniGameSpot)
{
    FIELD(DragRacingSpawnSpot);
}

Ref<DragRacingSpot> DragRacingSpot::instance;

PanelHandle DragRacingSpot::Entry() const
{
    return PanelHandle(PanelId::DragRacePopup);
}
