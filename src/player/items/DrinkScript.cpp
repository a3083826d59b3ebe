#include "player/items/DrinkScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::DrinkScript, Component)
{
    FIELD(Sprite);
    FIELD(DrinkAmount);
}
