#include "state/CarInfoRandomizer.h"

#include "engine/core/Members.h"
#include "state/CarSaleTooltip.h"

KIND(Hearthforge::CarInfoRandomizer, Component)
{
    FIELD(saleTooltip);
    FIELD(PathArrow);
}
