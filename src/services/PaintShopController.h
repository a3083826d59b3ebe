// The work of the painter.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class PaintShopController final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> initialPos;   // his post
    Ref<SceneObject> repairTarget; // where he begins
};

}
