#include "player/Minimap.h"

#include "engine/core/Members.h"
#include "packages/map/TownMap.h"

KIND(Hearthforge::Minimap, Component)
{
    FIELD(map);
    OPERATION(Click_ZoomIn);
    OPERATION(Click_ZoomOut);
}

namespace Hearthforge {

static constexpr float Step = 10, Nearest = 60, Farthest = 140; // metres

void Minimap::Click_ZoomIn()
{
    if (map->metersAcross > Nearest)
        map->ShowSmall(map->metersAcross - Step);
}

void Minimap::Click_ZoomOut()
{
    if (map->metersAcross < Farthest)
        map->ShowSmall(map->metersAcross + Step);
}

}
