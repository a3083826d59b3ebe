// A bin into which boxes are thrown, and how full it looks.
#pragma once

#include "engine/core/Component.h"

#include <vector>

namespace Hearthforge {

class BinScript final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<SceneObject>> trashBags;
    std::vector<Ref<SceneObject>> Boxes;

protected:
    void OnTriggerEntered(Collider& visitor) override;
};

}
