#include "town/WorldMap.h"

#include "engine/core/Members.h"

KIND(WorldMap, Component) {}

Ref<WorldMap> WorldMap::instance;

void WorldMap::SetTarget(SceneObject& /*followed*/) {}
