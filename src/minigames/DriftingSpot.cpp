#include "minigames/DriftingSpot.h"

#include "engine/core/Members.h"
#include "state/EconomyService.h"

KIND(DriftingSpot, MiniGameSpot)
{
    FIELD(DriftingSpawnSpot);
}

Ref<DriftingSpot> DriftingSpot::instance;

bool DriftingSpot::IsThere() const
{
    return !EconomyService::IsV2();
}

PanelHandle DriftingSpot::Entry() const
{
    return PanelHandle(PanelId::DriftPopup);
}
