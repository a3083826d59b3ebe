#include "trading/SpawnBuyers.h"

#include "engine/core/Members.h"

KIND(SpawnBuyers, Component)
{
    FIELD(SpawnPosition);
}

Ref<SpawnBuyers> SpawnBuyers::instance;

void SpawnBuyers::RemoveFromPending(const SceneObject& car)
{
    const auto found = pending.find(&car);
    if (found == pending.end())
        return;
    found->second.Stop();
    pending.erase(found);
}

// Nobody comes yet.
bool SpawnBuyers::HasCarsNeedingBuyers()
{
    return false;
}

bool SpawnBuyers::CanForceBuyer() const
{
    return false;
}

void SpawnBuyers::ForceSpawnAllPending() {}
