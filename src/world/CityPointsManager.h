// Where the town's people come from, where they go, and the doors through which they go home.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class CityPointsManager final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CityPointsManager> Instance;

    std::vector<Ref<SceneObject>> SpawnPoints;
    std::vector<Ref<SceneObject>> TargetPoints;
    std::vector<Ref<SceneObject>> Doors;

protected:
    void OnCreated() override { Instance = this; }
};
