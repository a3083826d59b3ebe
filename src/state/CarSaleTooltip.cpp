/*
 * Registers the sale board component with its picture and two labels.
 */
#include "state/CarSaleTooltip.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

KIND(Hearthforge::CarSaleTooltip, Component)
{
    FIELD(board);
    FIELD(carNameText);
    FIELD(priceText);
}
