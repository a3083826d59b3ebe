/*
 * Registers the CarPlate component and its field CarPlatetxt.
 */
#include "state/CarPlate.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(Hearthforge::CarPlate, Component)
{
    FIELD(CarPlatetxt);
}
