#include "minigames/DragRacingSpot.h"

#include "engine/core/Members.h"
#include "state/Progress.h"

KIND(DragRacingSpot, MiniGameSpot)
{
    FIELD(DragRacingSpawnSpot);
}

Ref<DragRacingSpot> DragRacingSpot::instance;

const MiniGameSpot::Lock* DragRacingSpot::GetLock() const
{
    static const Lock lock{Progress::CanRace, 1, "drag", PanelHandle(PanelId::Panel_DragRaceUnlocked)};
    return &lock;
}

PanelHandle DragRacingSpot::Entry() const
{
    return PanelHandle(PanelId::DragRacePopup);
}
