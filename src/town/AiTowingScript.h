// The hook of the truck that fetches bought cars: a car follows it like a trailer.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class AiTowingScript final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> towPoint;
};

}
