#include "player/furniture/ItemToMaintainScript.h"

#include "engine/core/Members.h"

KIND(ItemToMaintainScript, Component)
{
    FIELD(durationForMaintain);
    FIELD(PlayerPrefKey);
    FIELD(isTutorialCount);
}
