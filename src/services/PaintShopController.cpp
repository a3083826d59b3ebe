#include "services/PaintShopController.h"

#include "engine/core/Members.h"

KIND(Hearthforge::PaintShopController, Component)
{
    FIELD(initialPos);
    FIELD(repairTarget);
}
