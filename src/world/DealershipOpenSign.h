// The sign whose six cubes turn between OPEN and CLOSED.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class DealershipOpenSign final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<SceneObject>> Cubes; // in the order of the letters
};
