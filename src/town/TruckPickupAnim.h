// Shows how a truck fetches a car that the player has bought.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class TruckPickupAnim final : public Component {
    MEMBERS_BY_NAME

public:
    void Begin(SceneObject& car);
};

}
