/*
 * Draws spawn points, targets and doors at random from its lists, for callers who reach it through
 * Instance.
 */
#include "world/CityPointsManager.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"

KIND(CityPointsManager, Component)
{
    FIELD(SpawnPoints);
    FIELD(TargetPoints);
    FIELD(Doors);
}

Ref<CityPointsManager> CityPointsManager::Instance;

// The list needs at least one place: at() throws for any index into an empty one.
static SceneObject* OneOf(const std::vector<Ref<SceneObject>>& places)
{
    return &*places.at(size_t(Random::Shared().Below(int32_t(places.size()))));
}

Vec3 CityPointsManager::GetRandomSpawnPoint() const
{
    const Vec3 point = OneOf(SpawnPoints)->Position();
    // Spreads people who draw the same point; the height stays.
    const float east = Random::Shared().Between(-1.5f, 1.5f);
    const float north = Random::Shared().Between(-1.5f, 1.5f);
    return point + Vec3(east, 0, north);
}

SceneObject* CityPointsManager::GetRandomTargetPoint() const
{
    return OneOf(TargetPoints);
}

SceneObject* CityPointsManager::GetRandomDoor() const
{
    return OneOf(Doors);
}
