/*
 * Sets out the yard's litter for a level: under the V2 economy each piece is switched off,
 * otherwise the pieces move to the positions stored for that level. A level outside the list
 * changes nothing.
 */
#include "player/DirtManager.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "state/EconomyService.h"

#include <algorithm>

RECORD(Hearthforge::DirtManager::LevelSpots)
{
    FIELD(positions);
}

KIND(Hearthforge::DirtManager, Component)
{
    FIELD(DirtObjects);
    FIELD(levelSpots);
}

namespace Hearthforge {

Ref<DirtManager> DirtManager::instance;

void DirtManager::PlaceForLevel(int32_t level)
{
    if (EconomyService::IsV2()) {
        for (const Ref<SceneObject>& piece : DirtObjects)
            piece->SetActive(false);
    } else if (level >= 0 && size_t(level) < levelSpots.size()) {
        const std::vector<Vec3>& positions = levelSpots[size_t(level)].positions;
        // Goes by the shorter list: with 3 positions and 5 pieces, the last two stay where they
        // are.
        for (size_t i = 0; i < std::min(positions.size(), DirtObjects.size()); ++i)
            DirtObjects[i]->SetPosition(positions[i]);
    }
}

void DirtManager::ShowAllDirt() {}

}
