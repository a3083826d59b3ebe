#include "minigames/DriftingSpot.h"

#include "engine/core/Members.h"
#include "state/EconomyService.h"
#include "state/Progress.h"

KIND(DriftingSpot, MiniGameSpot)
{
    FIELD(DriftingSpawnSpot);
}

Ref<DriftingSpot> DriftingSpot::instance;

const MiniGameSpot::Lock* DriftingSpot::GetLock() const
{
    static const Lock lock{Progress::CanDrift, 3, "drift", PanelHandle(PanelId::Panel_DriftingUnlocked)};
    return &lock;
}

bool DriftingSpot::IsThere() const
{
    return !EconomyService::IsV2();
}

PanelHandle DriftingSpot::Entry() const
{
    return PanelHandle(PanelId::DriftPopup);
}
