// The work of a mechanic.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class MechanicController final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> initialPos;   // his post
    Ref<SceneObject> repairTarget; // under the lift
};

}
