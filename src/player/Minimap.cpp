#include "player/Minimap.h"

#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"
#include "packages/map/TownMap.h"

#include <algorithm>

KIND(Hearthforge::Minimap, Component)
{
    FIELD(map);
    OPERATION(Click_ZoomIn);
    OPERATION(Click_ZoomOut);
}

namespace Hearthforge {

static constexpr float Step = 10, Nearest = 60, Farthest = 140;    // metres
static constexpr Stored<float> Across{"SmallMapMetres", Farthest}; // as he last chose

void Minimap::OnStarted()
{
    map->ShowSmall(std::clamp(Across.Get(), Nearest, Farthest));
}

void Minimap::Show(float metres) const
{
    map->ShowSmall(metres);
    Across.Set(metres);
    Prefs::Save();
}

void Minimap::Click_ZoomIn()
{
    if (map->metersAcross > Nearest)
        Show(map->metersAcross - Step);
}

void Minimap::Click_ZoomOut()
{
    if (map->metersAcross < Farthest)
        Show(map->metersAcross + Step);
}

}
