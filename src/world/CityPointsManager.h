// Where the town's people come from, where they go, and the doors through which they go home.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class CityPointsManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CityPointsManager> Instance;

    std::vector<Ref<SceneObject>> SpawnPoints;
    std::vector<Ref<SceneObject>> TargetPoints;
    std::vector<Ref<SceneObject>> Doors;

    // By chance.
    Vec3 GetRandomSpawnPoint() const; // or a step beside it
    SceneObject* GetRandomTargetPoint() const;
    SceneObject* GetRandomDoor() const;

protected:
    void OnCreated() override { Instance = this; }
};
