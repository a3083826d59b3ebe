// The room that a car in the tuning garage takes. One that was left there when the game ended is set outside
// as soon as it is made, or nobody else could drive in.
#pragma once

#include "engine/core/Component.h"

namespace Hearthforge {

class GarageOccupiedSpot final : public Component {
    MEMBERS_BY_NAME

public:
    static void Clear(SceneObject& car); // if it stands there
};

}
