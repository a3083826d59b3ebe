// The litter in the dealership's yard. It belongs to the first economy, and comes back every morning.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <optional>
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
    void ShowAllDirt();
    void SnapToGround();

    static std::optional<float> FindGroundY(const Vec3& position);

protected:
    void OnCreated() override { instance = this; }
};

}
