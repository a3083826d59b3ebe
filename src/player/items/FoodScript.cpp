#include "player/items/FoodScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::FoodScript, Component)
{
    FIELD(Sprite);
    FIELD(FoodAmount);
}
