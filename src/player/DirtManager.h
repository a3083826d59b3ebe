// The litter in the dealership's yard.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

namespace Hearthforge {

class DirtManager final : public Component {
    MEMBERS_BY_NAME

public:
    struct LevelSpots {
        std::vector<Vec3> positions; // one for each piece
    };

    static Ref<DirtManager> instance;

    std::vector<Ref<SceneObject>> DirtObjects;
    std::vector<LevelSpots> levelSpots; // for each level of the dealership

    void PlaceForLevel(int32_t level); // where the building of that level leaves room
    void ShowAllDirt();                // it comes back every morning

protected:
    void OnCreated() override { instance = this; }
};

}
