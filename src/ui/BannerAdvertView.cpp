#include "ui/BannerAdvertView.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(BannerAdvertView, Component)
{
    FIELD(gemsPerDay);
    FIELD(titleTop);
    FIELD(level);
    FIELD(upgradeCost);
    FIELD(action);
}
