#include "town/WorldMap.h"

#include "engine/core/Members.h"
#include "packages/map/TownMap.h"

KIND(WorldMap, Component)
{
    FIELD(map);
    FIELD(initialTarget);
}

Ref<WorldMap> WorldMap::instance;

void WorldMap::OnStarted()
{
    if (initialTarget && map && !map->followed)
        SetTarget(*initialTarget);
}

void WorldMap::SetTarget(SceneObject& followed)
{
    if (map)
        map->followed = &followed;
}
