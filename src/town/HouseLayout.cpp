#include "town/HouseLayout.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "player/HeroPlayerScript.h"

KIND(HouseLayout, Component)
{
    FIELD(houseArea);
    FIELD(playerSpawnPoint);
    FIELD(parkingPoints);
    FIELD(overflowPoint);
}

using Hearthforge::HeroPlayerScript;

void HouseLayout::MoveOccupantsOut()
{
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (hero && playerSpawnPoint && houseArea && houseArea->Contains(hero->Object().Position()))
        hero->StandAt(*playerSpawnPoint);
}
