#include "player/yard/DirtManager.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Drawable.h"
#include "player/furniture/ItemToMaintainScript.h"
#include "player/yard/TrashBag.h"
#include "player/yard/YardCleanupObjective.h"
#include "state/EconomyService.h"
#include "state/Ground.h"

#include <algorithm>
#include <limits>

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

static constexpr float SearchFrom = 1.5f; // m above the place
static constexpr float SearchDepth = 4;

void DirtManager::PlaceForLevel(int32_t level)
{
    if (EconomyService::IsV2()) {
        for (const Ref<SceneObject>& piece : DirtObjects)
            if (piece)
                piece->SetActive(false);
        return;
    }
    if (level >= 0 && size_t(level) < levelSpots.size()) {
        const std::vector<Vec3>& positions = levelSpots[size_t(level)].positions;
        for (size_t i = 0; i < std::min(positions.size(), DirtObjects.size()); ++i) {
            if (!DirtObjects[i])
                continue;
            if (TrashBag* bag = DirtObjects[i]->Get<TrashBag>())
                bag->SetRestPosition(positions[i]);
            else
                DirtObjects[i]->SetPosition(positions[i]);
        }
    }
    SnapToGround();
}

void DirtManager::ShowAllDirt()
{
    if (EconomyService::IsV2())
        return;
    for (const Ref<SceneObject>& piece : DirtObjects) {
        const ItemToMaintainScript* work = piece ? piece->Get<ItemToMaintainScript>() : nullptr;
        if (!work || !Prefs::Has(work->PlayerPrefKey))
            continue;
        piece->SetActive(true);
        Prefs::Delete(work->PlayerPrefKey);
    }
    SnapToGround();
    YardCleanupObjective::Refresh();
}

void DirtManager::SnapToGround()
{
    for (const Ref<SceneObject>& piece : DirtObjects) {
        if (!piece || !piece->IsActive())
            continue;
        float bottom = std::numeric_limits<float>::max();
        for (const Drawable* part : piece->GetAllBelow<Drawable>())
            bottom = std::min(bottom, part->WorldBounds().min.y);
        const Vec3 position = piece->Position();
        const auto ground =
            Ground::Below(position + Vec3(0, SearchFrom, 0), SearchDepth, Ground::Of::Land, piece.Get());
        if (bottom < std::numeric_limits<float>::max() && ground)
            piece->SetPosition(position + Vec3(0, ground->y - bottom, 0));
    }
}

std::optional<float> DirtManager::FindGroundY(const Vec3& position)
{
    const auto ground = Ground::Below(position + Vec3(0, SearchFrom, 0), SearchDepth);
    return ground ? std::optional(ground->y) : std::nullopt;
}

}
