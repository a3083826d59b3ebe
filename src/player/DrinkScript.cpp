/*
 * Registers a component with two named fields, Sprite and DrinkAmount.
 */
#include "player/DrinkScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::DrinkScript, Component)
{
    FIELD(Sprite);
    FIELD(DrinkAmount);
}
