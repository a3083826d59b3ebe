// Lets the painter walk along a car and spray it.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class CarPainterSprayer final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> sprayGunTemplate;
    Ref<SceneObject> home; // his post: he works on the side that faces it
};

}
