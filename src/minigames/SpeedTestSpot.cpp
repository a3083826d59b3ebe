#include "minigames/SpeedTestSpot.h"

#include "engine/core/Members.h"

KIND(SpeedTestSpot, MiniGameSpot)
{
    FIELD(SpeedTestSpawnSpot);
}

PanelHandle SpeedTestSpot::Entry() const
{
    return PanelHandle(PanelId::TestSpeeedX);
}
