#include "trading/CarSellerScript.h"

#include "engine/core/Members.h"

KIND(Hearthforge::CarSellerScript, Component)
{
    FIELD(Name);
    FIELD(isFemale);
}

void Hearthforge::CarSellerScript::TurnBack() {}
